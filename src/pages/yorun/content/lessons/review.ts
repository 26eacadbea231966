/*
 * Condenses the history lessons into one revision chapter for an exam, again as paired Turkish and
 * Greek data. The first section covers people, places and dates: the period, the Dorians, Sparta,
 * the three tribes in Anatolia, and colony against mother city. The second gathers gods, epics,
 * alphabet and vase patterns, and ends with advice on how to answer. The facts are written out
 * again here rather than taken from the other lesson objects, so a correction in one of those
 * lessons does not reach this text and has to be made in both places.
 */
import type { CurriculumChapter } from '../records'

/**
 * The id uses rev1 instead of a chapter number, which keeps it apart from hist-ch1 to hist-ch4.
 * Worksheets 1-6 in sources_label span the ranges listed by those four chapters: 1-2, 3, 4 and
 * 5-6. The Greek summary addresses a girl, since έτοιμη is feminine, while Turkish hazırsın shows
 * no gender. The vase bullet runs up to c5, so whatever reads the markers must cope with five in
 * one string. The final bullet's who, where, when echoes the first section's title, so keep the
 * two in step. The word list adds period and colonist, which the chapter lists do not define.
 */
export const review: CurriculumChapter = {
  id: 'hist-rev1',
  code: 'Tekrar 1 • Επανάλ. 1',
  unit_tr: 'Geometrik Çağ',
  unit_gr: 'Γεωμετρικά χρόνια',
  title_tr: 'Büyük Tekrar (19/10 sınavı için)',
  title_gr: 'Μεγάλη επανάληψη',
  sources_label: 'Defter notu 9/10 • Φύλλα εργασίας 1-6 • Özet kâğıdı',
  summary_tr:
    'Sınavdan önce hepsini bir kez daha gezelim! <c1>Dorlar</c1> nereden geldi, <c2>koloniler</c2> nerede kuruldu, vazolar nasıl süslendi? Bu kartları biliyorsan <c3>sınava</c3> hazırsın.',
  summary_gr:
    'Πριν από το διαγώνισμα ας τα δούμε όλα άλλη μια φορά! Από πού ήρθαν οι <c1>Δωριείς</c1>, πού ιδρύθηκαν οι <c2>αποικίες</c2>, πώς στόλιζαν τα αγγεία; Αν ξέρεις αυτές τις κάρτες, είσαι έτοιμη για το <c3>διαγώνισμα</c3>.',
  sections: [
    {
      title_tr: '1. Kim, nerede, ne zaman?',
      title_gr: '1. Ποιος, πού, πότε;',
      bullets: [
        {
          tr: 'Bu çağ M.Ö. <c1>1100</c1> ile <c2>800</c2> arasındadır. Adını vazolardaki <c3>geometrik</c3> şekillerden alır.',
          gr: 'Η εποχή αυτή κράτησε από το <c1>1100</c1> ως το <c2>800</c2> π.Χ. Πήρε το όνομά της από τα <c3>γεωμετρικά</c3> σχήματα των αγγείων.',
        },
        {
          tr: '<c1>Dorlar</c1> <c2>Pindos</c2> dağlarından indi, yolda bir süre konakladı ve sonunda <c3>Peloponez</c3> yarımadasına yerleşti.',
          gr: 'Οι <c1>Δωριείς</c1> κατέβηκαν από την <c2>Πίνδο</c2>, στάθηκαν για λίγο στον δρόμο και στο τέλος εγκαταστάθηκαν στην <c3>Πελοπόννησο</c3>.',
        },
        {
          tr: '<c1>Sparta</c1>, <c2>Evrotas</c2> ırmağının vadisinde kuruldu. Şehri az sayıda soylu yönetirdi: bu bir <c3>oligarşidir</c3>.',
          gr: 'Η <c1>Σπάρτη</c1> ιδρύθηκε στην κοιλάδα του <c2>Ευρώτα</c2>. Την πόλη την κυβερνούσαν λίγοι ευγενείς: αυτό είναι <c3>ολιγαρχία</c3>.',
        },
        {
          tr: 'Anadolu kıyısına üç boy yerleşti: kuzeye <c1>Aioller</c1>, ortaya <c2>İyonlar</c2>, güneye <c3>Dorlar</c3>.',
          gr: 'Στα παράλια της Μικράς Ασίας εγκαταστάθηκαν τρία φύλα: βόρεια οι <c1>Αιολείς</c1>, στη μέση οι <c2>Ίωνες</c2>, νότια οι <c3>Δωριείς</c3>.',
        },
        {
          tr: 'Yeni kurulan şehir <c1>kolonidir</c1>; gemilerin yola çıktığı eski şehir ise <c2>metropolistir</c2>.',
          gr: 'Η καινούρια πόλη είναι η <c1>αποικία</c1>· η παλιά πόλη, απ’ όπου έφυγαν τα πλοία, είναι η <c2>μητρόπολη</c2>.',
        },
      ],
    },
    {
      title_tr: '2. Tanrılar, şiirler, yazı',
      title_gr: '2. Θεοί, ποιήματα, γραφή',
      bullets: [
        {
          tr: '<c1>On iki</c1> büyük tanrı <c2>Olimpos</c2> Dağı’nda otururdu; başlarında <c3>Zeus</c3> vardı.',
          gr: 'Οι <c1>δώδεκα</c1> μεγάλοι θεοί κατοικούσαν στον <c2>Όλυμπο</c2>· αρχηγός τους ήταν ο <c3>Δίας</c3>.',
        },
        {
          tr: '<c1>Homeros</c1> iki destan bıraktı: savaşı anlatan <c2>İlyada</c2> ile eve dönüşü anlatan <c3>Odysseia</c3>.',
          gr: 'Ο <c1>Όμηρος</c1> μάς άφησε δύο έπη: την <c2>Ιλιάδα</c2>, που μιλά για τον πόλεμο, και την <c3>Οδύσσεια</c3>, που μιλά για την επιστροφή.',
        },
        {
          tr: 'Alfabe <c1>Fenikelilerden</c1> geldi. Yunanların büyük buluşu, ona <c2>sesli harfleri</c2> eklemek oldu.',
          gr: 'Το αλφάβητο ήρθε από τους <c1>Φοίνικες</c1>. Η μεγάλη ιδέα των Ελλήνων ήταν να προσθέσουν τα <c2>φωνήεντα</c2>.',
        },
        {
          tr: 'Vazolarda <c1>daire</c1>, <c2>üçgen</c2>, <c3>kare</c3>, <c4>eşkenar dörtgen</c4> ve <c5>menderes</c5> görürüz. Kalp ya da yıldız yoktur!',
          gr: 'Στα αγγεία βλέπουμε <c1>κύκλους</c1>, <c2>τρίγωνα</c2>, <c3>τετράγωνα</c3>, <c4>ρόμβους</c4> και <c5>μαιάνδρους</c5>. Καρδιές και αστέρια δεν υπάρχουν!',
        },
        {
          tr: 'Sınavda acele etme: önce <c1>kim</c1>, sonra <c2>nerede</c2>, sonra <c3>ne zaman</c3> diye düşün ve tam bir cümle yaz.',
          gr: 'Στο διαγώνισμα μη βιάζεσαι: σκέψου πρώτα <c1>ποιος</c1>, μετά <c2>πού</c2>, μετά <c3>πότε</c3> και γράψε μια ολόκληρη πρόταση.',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Çağ (dönem)',
      gr: 'η εποχή',
      pron: 'i epohí',
      desc_tr: 'Tarihin uzun bir parçası. Bizimki adını vazolardaki geometrik şekillerden alır.',
      desc_gr: 'Ένα μεγάλο κομμάτι της ιστορίας. Η δική μας πήρε το όνομά της από τα σχήματα στα αγγεία.',
    },
    {
      tr: 'Kolonici',
      gr: 'ο άποικος',
      pron: 'o ápikos',
      desc_tr: 'Yurdundan ayrılıp uzakta yeni bir şehir kuran kişi.',
      desc_gr: 'Αυτός που φεύγει από την πατρίδα του και ιδρύει μακριά μια νέα πόλη.',
    },
  ],
}
