/*
 * Presents the Olympian gods and then Homer's two epics as a Turkish and Greek lesson held in one
 * static object. The summary names both themes, and the sections take them up in the same order.
 * Within the first section a general bullet on the twelve comes before the single gods, and the
 * closing ones turn to what the gods ate and how people honoured them. The second section
 * introduces the poet before the Iliad and the Odyssey, then explains how the poems were performed
 * and written down. The word list picks up god, temple, epic and rhapsode, so it draws on both
 * sections.
 */
import type { CurriculumChapter } from '../records'

/**
 * Two different tens occur in the Homer section and should not be merged: the Iliad is set in the
 * tenth year of the war, while the voyage of Odysseus lasts ten years after it. Some Greek accents
 * depend on neighbouring words. The second accent in τρίαινά is there because του follows, and the
 * one on τούς shows that it belongs to πρόσφεραν rather than to γιορτές. The raised dot in the
 * summary is the Greek semicolon. Turkish endings without an apostrophe stay inside the marker, as
 * in şimşekti and yaşlanmazlardı, whereas ’un after Akhilleus and Odysseus stays outside.
 */
export const gods: CurriculumChapter = {
  id: 'hist-ch3',
  code: 'Bölüm 3 • Κεφ. 3',
  unit_tr: 'Geometrik Çağ',
  unit_gr: 'Γεωμετρικά χρόνια',
  title_tr: 'Tanrılar ve Homeros (Ders Kitabı S. 11-13)',
  title_gr: 'Οι θεοί και ο Όμηρος',
  sources_label: 'Ders Kitabı S. 11-13 • Çalışma Kitabı S. 7 ve 9 • Φύλλο εργασίας 4',
  summary_tr:
    'Eski Yunanların birçok tanrısı vardı; en büyükleri <c1>Olimpos</c1> Dağı’nda otururdu. Tanrıların ve kahramanların öykülerini en güzel, şair <c2>Homeros</c2> anlattı.',
  summary_gr:
    'Οι αρχαίοι Έλληνες είχαν πολλούς θεούς· οι πιο μεγάλοι κατοικούσαν στον <c1>Όλυμπο</c1>. Τις ιστορίες των θεών και των ηρώων τις διηγήθηκε πιο όμορφα από όλους ο ποιητής <c2>Όμηρος</c2>.',
  sections: [
    {
      title_tr: '1. Olimpos’un on iki tanrısı',
      title_gr: '1. Οι δώδεκα θεοί του Ολύμπου',
      bullets: [
        {
          tr: 'Eski Yunanlar birçok tanrıya inanırdı. En büyük <c1>on iki</c1> tanrı <c2>Olimpos</c2> Dağı’nın tepesinde otururdu.',
          gr: 'Οι αρχαίοι Έλληνες πίστευαν σε πολλούς θεούς. Οι <c1>δώδεκα</c1> πιο μεγάλοι κατοικούσαν στην κορυφή του <c2>Ολύμπου</c2>.',
        },
        {
          tr: '<c1>Zeus</c1> tanrıların babasıydı; silahı <c2>şimşekti</c2>. Karısı <c3>Hera</c3> aileleri korurdu.',
          gr: 'Ο <c1>Δίας</c1> ήταν ο πατέρας των θεών· όπλο του ήταν ο <c2>κεραυνός</c2>. Η γυναίκα του, η <c3>Ήρα</c3>, προστάτευε τις οικογένειες.',
        },
        {
          tr: '<c1>Athena</c1> <c2>bilgelik</c2> tanrıçasıydı. Başında miğferi, yanında da bir <c3>baykuşu</c3> vardı.',
          gr: 'Η <c1>Αθηνά</c1> ήταν η θεά της <c2>σοφίας</c2>. Φορούσε περικεφαλαία και είχε δίπλα της μια <c3>κουκουβάγια</c3>.',
        },
        {
          tr: '<c1>Apollon</c1> ışığın ve <c2>müziğin</c2> tanrısıydı. <c3>Lir</c3> çalınca bütün tanrılar susup onu dinlerdi.',
          gr: 'Ο <c1>Απόλλωνας</c1> ήταν ο θεός του φωτός και της <c2>μουσικής</c2>. Όταν έπαιζε <c3>λύρα</c3>, όλοι οι θεοί σώπαιναν και τον άκουγαν.',
        },
        {
          tr: '<c1>Poseidon</c1> denizlerin tanrısıydı. <c2>Üç dişli yabasını</c2> yere vurunca deprem olurdu.',
          gr: 'Ο <c1>Ποσειδώνας</c1> ήταν ο θεός της θάλασσας. Όταν χτυπούσε τη γη με την <c2>τρίαινά</c2> του, γινόταν σεισμός.',
        },
        {
          tr: 'Tanrılar <c1>ambrosia</c1> yer, <c2>nektar</c2> içerdi. Bu yüzden hiç <c3>yaşlanmazlardı</c3>.',
          gr: 'Οι θεοί έτρωγαν <c1>αμβροσία</c1> και έπιναν <c2>νέκταρ</c2>. Γι’ αυτό δεν <c3>γερνούσαν</c3> ποτέ.',
        },
        {
          tr: 'İnsanlar tanrılar için <c1>tapınaklar</c1> yapar, bayramlarda onlara <c2>kurbanlar</c2> sunardı.',
          gr: 'Οι άνθρωποι έχτιζαν <c1>ναούς</c1> για τους θεούς και στις γιορτές τούς πρόσφεραν <c2>θυσίες</c2>.',
        },
      ],
    },
    {
      title_tr: '2. Homeros ve destanları',
      title_gr: '2. Ο Όμηρος και τα έπη του',
      bullets: [
        {
          tr: '<c1>Homeros</c1> büyük bir şairdi. Söylenceye göre gözleri <c2>kördü</c2>, ama herkesten güzel anlatırdı.',
          gr: 'Ο <c1>Όμηρος</c1> ήταν μεγάλος ποιητής. Η παράδοση λέει πως ήταν <c2>τυφλός</c2>, αλλά διηγούνταν πιο όμορφα από όλους.',
        },
        {
          tr: '<c1>İlyada</c1>, Troya Savaşı’nın <c2>onuncu</c2> yılında geçer ve kahraman <c3>Akhilleus</c3>’un öfkesini anlatır.',
          gr: 'Η <c1>Ιλιάδα</c1> διαδραματίζεται στον <c2>δέκατο</c2> χρόνο του Τρωικού Πολέμου και μιλά για τον θυμό του ήρωα <c3>Αχιλλέα</c3>.',
        },
        {
          tr: '<c1>Odysseia</c1>, kahraman <c2>Odysseus</c2>’un savaştan sonra evine, <c3>İthaka</c3> adasına dönüşünü anlatır. Yolculuk <c4>on yıl</c4> sürer!',
          gr: 'Η <c1>Οδύσσεια</c1> μιλά για την επιστροφή του ήρωα <c2>Οδυσσέα</c2> μετά τον πόλεμο στο νησί του, την <c3>Ιθάκη</c3>. Το ταξίδι κρατά <c4>δέκα χρόνια</c4>!',
        },
        {
          tr: '<c1>Rapsodlar</c1> şehir şehir gezer, bu uzun şiirleri <c2>ezberden</c2> söylerdi. Herkes başlarına toplanırdı.',
          gr: 'Οι <c1>ραψωδοί</c1> γύριζαν από πόλη σε πόλη και έλεγαν αυτά τα μεγάλα ποιήματα <c2>απέξω</c2>. Όλοι μαζεύονταν γύρω τους.',
        },
        {
          tr: 'Homeros’un destanları önce kulaktan kulağa <c1>anlatıldı</c1>, sonra <c2>yazıldı</c2>. Onları bugün bile okuyoruz.',
          gr: 'Τα έπη του Ομήρου πρώτα τα <c1>διηγούνταν</c1> από στόμα σε στόμα και έπειτα <c2>γράφτηκαν</c2>. Τα διαβάζουμε ακόμη και σήμερα.',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Tanrı',
      gr: 'ο θεός',
      pron: 'o theós',
      desc_tr: 'Eski Yunanların inandığı, ölümsüz ve çok güçlü varlık.',
      desc_gr: 'Αθάνατο και πολύ δυνατό ον, στο οποίο πίστευαν οι αρχαίοι Έλληνες.',
    },
    {
      tr: 'Tapınak',
      gr: 'ο ναός',
      pron: 'o naós',
      desc_tr: 'Bir tanrı için yapılan, sütunlu güzel yapı.',
      desc_gr: 'Το όμορφο κτίριο με κολόνες που έχτιζαν για έναν θεό.',
    },
    {
      tr: 'Destan',
      gr: 'το έπος',
      pron: 'to épos',
      desc_tr: 'Kahramanları anlatan çok uzun şiir. İlyada ve Odysseia birer destandır.',
      desc_gr: 'Πολύ μεγάλο ποίημα για ήρωες. Η Ιλιάδα και η Οδύσσεια είναι έπη.',
    },
    {
      tr: 'Rapsod (gezgin ozan)',
      gr: 'ο ραψωδός',
      pron: 'o rapsodhós',
      desc_tr: 'Destanları şehir şehir gezip ezberden söyleyen kişi.',
      desc_gr: 'Αυτός που γύριζε από πόλη σε πόλη και έλεγε τα έπη απέξω.',
    },
  ],
}
