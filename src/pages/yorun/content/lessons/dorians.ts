/*
 * Tells, in paired Turkish and Greek strings, how the Dorians moved from the northern mountains to
 * the Peloponnese and how Sparta was then organised. The first section is a journey, so its early
 * bullets depend on their order: Pindos, the stay in central Greece, then the crossing by raft.
 * The second section goes from the founding of the city to its rulers, its boys, and the helots
 * and perioikoi around it. The word list explains terms from those bullets in simpler words. Later
 * lessons build on this one: the colonies lesson opens with the Dorians' arrival, and the review
 * condenses both sections.
 */
import type { CurriculumChapter } from '../records'

/**
 * The summary's "more than three thousand years ago" and the bullet's 1100 must agree: 1100 years
 * before the era plus roughly 2000 since gives about 3100. Turkish puts M.Ö. before the number and
 * Greek puts π.Χ. after it, so the marker wraps just the number and stays the same in both. The
 * pron values spell the sound in Latin letters, article included, with an accent on the stressed
 * vowel: dh stands for δ in kiládha, h for χ in oligarhía. Headwords are singular while bullets
 * may use plurals, as with Helot and helotlar. The bracket in Boy (kabile) matters because boy can
 * also mean height.
 */
export const dorians: CurriculumChapter = {
  id: 'hist-ch1',
  code: 'Bölüm 1 • Κεφ. 1',
  unit_tr: 'Geometrik Çağ',
  unit_gr: 'Γεωμετρικά χρόνια',
  title_tr: 'Dorlar ve Sparta (Ders Kitabı S. 6-7)',
  title_gr: 'Οι Δωριείς και η Σπάρτη',
  sources_label: 'Ders Kitabı S. 6-7 • Çalışma Kitabı S. 5 • Φύλλα εργασίας 1-2',
  summary_tr:
    'Üç bin yıldan daha eski bir zamanda <c1>Dorlar</c1> kuzeyin dağlarından yola çıktı ve <c2>Peloponez</c2> yarımadasına kadar indi. Bir kısmı Evrotas ırmağının kıyısında <c3>Sparta</c3> şehrini kurdu.',
  summary_gr:
    'Πριν από τρεις χιλιάδες χρόνια και περισσότερα οι <c1>Δωριείς</c1> ξεκίνησαν από τα βουνά του βορρά και κατέβηκαν ως την <c2>Πελοπόννησο</c2>. Μερικοί ίδρυσαν δίπλα στον ποταμό Ευρώτα τη <c3>Σπάρτη</c3>.',
  sections: [
    {
      title_tr: '1. Dorların göçü',
      title_gr: '1. Η μετακίνηση των Δωριέων',
      bullets: [
        {
          tr: 'M.Ö. <c1>1100</c1> yıllarında <c2>Dorlar</c2> adlı bir Yunan boyu, kuzeydeki dağlardan güneye doğru göç etmeye başladı.',
          gr: 'Γύρω στο <c1>1100</c1> π.Χ. οι <c2>Δωριείς</c2>, ένα ελληνικό φύλο, άρχισαν να μετακινούνται από τα βουνά του βορρά προς τον νότο.',
        },
        {
          tr: 'Dorlar önceleri <c1>Pindos</c1> dağlarında yaşardı. <c2>Çobandılar</c2>; keçi ve koyun sürülerini otlatırlardı.',
          gr: 'Οι Δωριείς ζούσαν πρώτα στα βουνά της <c1>Πίνδου</c1>. Ήταν <c2>βοσκοί</c2> και φρόντιζαν κοπάδια με κατσίκες και πρόβατα.',
        },
        {
          tr: 'Güneye inerken bir süre Orta Yunanistan’da kaldılar. O bölgeye onların adından dolayı <c1>Doris</c1> dendi.',
          gr: 'Καθώς κατέβαιναν, έμειναν για λίγο στη Στερεά Ελλάδα. Από το όνομά τους η περιοχή εκείνη ονομάστηκε <c1>Δωρίδα</c1>.',
        },
        {
          tr: 'Sonra dar bir denizi <c1>sallarla</c1> geçtiler ve <c2>Peloponez</c2> yarımadasına ulaştılar.',
          gr: 'Έπειτα πέρασαν ένα στενό της θάλασσας με <c1>σχεδίες</c1> και έφτασαν στην <c2>Πελοπόννησο</c2>.',
        },
        {
          tr: 'Dorların silahları <c1>demirdendi</c1>. Demir çok sert olduğu için <c2>savaşta</c2> güçlüydüler.',
          gr: 'Τα όπλα των Δωριέων ήταν από <c1>σίδερο</c1>. Το σίδερο είναι πολύ σκληρό, γι’ αυτό ήταν δυνατοί στον <c2>πόλεμο</c2>.',
        },
      ],
    },
    {
      title_tr: '2. Sparta şehri',
      title_gr: '2. Η πόλη της Σπάρτης',
      bullets: [
        {
          tr: 'Dorların bir kısmı <c1>Evrotas</c1> ırmağının bereketli vadisine yerleşti ve orada <c2>Sparta</c2> şehrini kurdu.',
          gr: 'Μια ομάδα Δωριέων εγκαταστάθηκε στην εύφορη κοιλάδα του ποταμού <c1>Ευρώτα</c1> και ίδρυσε εκεί τη <c2>Σπάρτη</c2>.',
        },
        {
          tr: 'Sparta’nın aynı anda <c1>iki kralı</c1> vardı. Kararları az sayıda soylu verirdi. Böyle bir yönetime <c2>oligarşi</c2> denir.',
          gr: 'Η Σπάρτη είχε συγχρόνως <c1>δύο βασιλιάδες</c1>. Τις αποφάσεις τις έπαιρναν λίγοι ευγενείς. Αυτό το πολίτευμα λέγεται <c2>ολιγαρχία</c2>.',
        },
        {
          tr: 'Sparta’da erkek çocuklar <c1>yedi</c1> yaşında evden ayrılır, hep birlikte yaşar ve <c2>asker</c2> olmayı öğrenirdi.',
          gr: 'Στη Σπάρτη τα αγόρια έφευγαν από το σπίτι στα <c1>επτά</c1> τους χρόνια, ζούσαν όλα μαζί και μάθαιναν να γίνουν <c2>στρατιώτες</c2>.',
        },
        {
          tr: 'Tarlalarda <c1>helotlar</c1> çalışırdı. Özgür değillerdi ve ürünün çoğunu <c2>Spartalılara</c2> verirlerdi.',
          gr: 'Στα χωράφια δούλευαν οι <c1>είλωτες</c1>. Δεν ήταν ελεύθεροι και έδιναν το μεγαλύτερο μέρος της σοδειάς στους <c2>Σπαρτιάτες</c2>.',
        },
        {
          tr: 'Sparta’nın çevresindeki köylerde <c1>perioikoslar</c1> yaşardı. Özgürdüler; el işi yapar, <c2>alışverişle</c2> uğraşırlardı.',
          gr: 'Στα χωριά γύρω από τη Σπάρτη ζούσαν οι <c1>περίοικοι</c1>. Ήταν ελεύθεροι, έφτιαχναν πράγματα με τα χέρια τους και έκαναν <c2>εμπόριο</c2>.',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Göç',
      gr: 'η μετακίνηση',
      pron: 'i metakínisi',
      desc_tr: 'Bir halkın yaşadığı yeri bırakıp başka bir yere gitmesi.',
      desc_gr: 'Όταν ένας λαός αφήνει τον τόπο του και πηγαίνει αλλού.',
    },
    {
      tr: 'Boy (kabile)',
      gr: 'το φύλο',
      pron: 'to fílo',
      desc_tr: 'Aynı dili konuşan, akraba ailelerden oluşan topluluk. Dorlar bir Yunan boyudur.',
      desc_gr: 'Συγγενικές οικογένειες που μιλούν την ίδια γλώσσα. Οι Δωριείς είναι ελληνικό φύλο.',
    },
    {
      tr: 'Vadi',
      gr: 'η κοιλάδα',
      pron: 'i kiládha',
      desc_tr: 'İki dağın arasındaki alçak ve yeşil yer, tıpkı Evrotas ırmağının aktığı yer gibi.',
      desc_gr: 'Ο χαμηλός, πράσινος τόπος ανάμεσα σε δύο βουνά, όπως εκεί όπου κυλά ο Ευρώτας.',
    },
    {
      tr: 'Helot',
      gr: 'ο είλωτας',
      pron: 'o ílotas',
      desc_tr: 'Sparta’da tarlaları işleyen, özgür olmayan kişi.',
      desc_gr: 'Άνθρωπος στη Σπάρτη που καλλιεργούσε τα χωράφια και δεν ήταν ελεύθερος.',
    },
    {
      tr: 'Oligarşi (azın yönetimi)',
      gr: 'η ολιγαρχία',
      pron: 'i oligharhía',
      desc_tr: 'Kararları halkın değil, az sayıda kişinin verdiği yönetim.',
      desc_gr: 'Το πολίτευμα όπου αποφασίζουν λίγοι και όχι όλος ο λαός.',
    },
  ],
}
