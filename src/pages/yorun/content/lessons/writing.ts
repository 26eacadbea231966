/*
 * Covers two achievements of the Geometric period in Turkish and Greek: the alphabet taken over
 * from the Phoenicians and the art of decorated vases. The summary gives one sentence to each, and
 * the sections follow in that order. The alphabet section moves from borrowing, through the added
 * vowels, to how early writing looked. The art section starts with the reason for the name
 * geometric, goes on to the patterns, and finishes with grave amphorae and bronze figures. The
 * word list takes two terms from each half, and the review lesson repeats the Phoenician origin
 * and the vase patterns in shorter form.
 */
import type { CurriculumChapter } from '../records'

/**
 * The vowel bullet lists five letters, Α, Ε, Ι, Ο, Υ, because it speaks of those added to the
 * Phoenician script; the letters chapter lists seven because it counts the vowels of the whole
 * alphabet. They are capitals here, which suits the following bullet saying that early writing had
 * no small letters. The two halves of a word entry may share out the details: the Turkish headword
 * for amphora mentions the two handles in its bracket, while in Greek the description does so.
 * Keep that in mind when shortening either one. Menderes names the pattern, and the bullet derives
 * it from the winding river in Anatolia.
 */
export const writing: CurriculumChapter = {
  id: 'hist-ch4',
  code: 'Bölüm 4 • Κεφ. 4',
  unit_tr: 'Geometrik Çağ',
  unit_gr: 'Γεωμετρικά χρόνια',
  title_tr: 'Yazı ve Sanat (Ders Kitabı S. 14-16)',
  title_gr: 'Η γραφή και η τέχνη',
  sources_label: 'Ders Kitabı S. 14-16 • Çalışma Kitabı S. 8 • Φύλλα εργασίας 5-6',
  summary_tr:
    'Yunanlar <c1>alfabeyi</c1> Fenikelilerden öğrendi ve ona sesli harfleri ekledi. Ustalar da <c2>vazoları</c2> daireler, üçgenler ve kıvrılan çizgilerle süsledi.',
  summary_gr:
    'Οι Έλληνες πήραν το <c1>αλφάβητο</c1> από τους Φοίνικες και πρόσθεσαν τα φωνήεντα. Οι τεχνίτες πάλι στόλισαν τα <c2>αγγεία</c2> με κύκλους, τρίγωνα και γραμμές που στρίβουν.',
  sections: [
    {
      title_tr: '1. Alfabe',
      title_gr: '1. Το αλφάβητο',
      bullets: [
        {
          tr: 'Yunanlar harfleri denizci ve tüccar bir halktan, <c1>Fenikelilerden</c1> öğrendi ve kendi <c2>dillerine</c2> uydurdu.',
          gr: 'Οι Έλληνες έμαθαν τα γράμματα από έναν λαό ναυτικών και εμπόρων, τους <c1>Φοίνικες</c1>, και τα ταίριαξαν στη <c2>γλώσσα</c2> τους.',
        },
        {
          tr: 'Fenikelilerin yazısında yalnız sessiz harfler vardı. Yunanlar <c1>sesli harfleri</c1> ekledi: <c2>Α, Ε, Ι, Ο, Υ</c2>.',
          gr: 'Η γραφή των Φοινίκων είχε μόνο σύμφωνα. Οι Έλληνες πρόσθεσαν τα <c1>φωνήεντα</c1>: <c2>Α, Ε, Ι, Ο, Υ</c2>.',
        },
        {
          tr: 'İlk zamanlarda alfabenin yalnız <c1>büyük harfleri</c1> vardı. Kelimelerin arasında <c2>boşluk</c2> da bırakılmazdı.',
          gr: 'Στην αρχή το αλφάβητο είχε μόνο <c1>κεφαλαία γράμματα</c1>. Ανάμεσα στις λέξεις δεν άφηναν ούτε <c2>κενό</c2>.',
        },
        {
          tr: 'Önceleri <c1>sağdan sola</c1> yazarlardı. En eski yazılardan biri, Atina’da bulunan <c2>Dipylon testisinin</c2> üstündedir.',
          gr: 'Στην αρχή έγραφαν από τα <c1>δεξιά προς τα αριστερά</c1>. Μία από τις πιο παλιές επιγραφές είναι πάνω στην <c2>οινοχόη του Διπύλου</c2>, που βρέθηκε στην Αθήνα.',
        },
      ],
    },
    {
      title_tr: '2. Geometrik sanat',
      title_gr: '2. Η γεωμετρική τέχνη',
      bullets: [
        {
          tr: 'Ustalar <c1>vazoları</c1> cetvelle çizilmiş gibi düzgün şekillerle süslerdi. Bu yüzden bu sanata <c2>geometrik</c2> denir.',
          gr: 'Οι τεχνίτες στόλιζαν τα <c1>αγγεία</c1> με σχήματα ίσια, σαν να είχαν χάρακα. Γι’ αυτό η τέχνη αυτή λέγεται <c2>γεωμετρική</c2>.',
        },
        {
          tr: 'En sevilen süs <c1>menderesti</c1>: hiç durmadan kıvrılan bir çizgi. Adını Anadolu’daki kıvrım kıvrım <c2>ırmaktan</c2> alır.',
          gr: 'Το πιο αγαπημένο στολίδι ήταν ο <c1>μαίανδρος</c1>: μια γραμμή που στρίβει χωρίς σταματημό. Πήρε το όνομά του από έναν <c2>ποταμό</c2> της Μικράς Ασίας με πολλές στροφές.',
        },
        {
          tr: 'Kapların üstünde <c1>daireler</c1>, <c2>üçgenler</c2> ve <c3>eşkenar dörtgenler</c3> kuşak kuşak sıralanırdı.',
          gr: 'Πάνω στα αγγεία υπήρχαν ζώνες με <c1>κύκλους</c1>, <c2>τρίγωνα</c2> και <c3>ρόμβους</c3>, η μία κάτω από την άλλη.',
        },
        {
          tr: 'Büyük <c1>amforalar</c1> zenginlerin <c2>mezarları</c2> üstüne dikilirdi. Sonraları bu kaplara insan ve hayvan resimleri de yapıldı.',
          gr: 'Οι μεγάλοι <c1>αμφορείς</c1> στήνονταν πάνω στους <c2>τάφους</c2> των πλουσίων. Αργότερα τους ζωγράφιζαν και με ανθρώπους και ζώα.',
        },
        {
          tr: 'Ustalar <c1>bronzdan</c1> küçücük heykeller de yapardı. En güzelleri ince bacaklı <c2>atlardır</c2>.',
          gr: 'Οι τεχνίτες έφτιαχναν και μικρούτσικα ειδώλια από <c1>μπρούντζο</c1>. Τα πιο όμορφα είναι τα <c2>άλογα</c2> με τα λεπτά πόδια.',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Alfabe',
      gr: 'το αλφάβητο',
      pron: 'to alfávito',
      desc_tr: 'Bir dilin bütün harfleri, sırasıyla. Yunan alfabesinde 24 harf vardır.',
      desc_gr: 'Όλα τα γράμματα μιας γλώσσας στη σειρά. Το ελληνικό αλφάβητο έχει 24 γράμματα.',
    },
    {
      tr: 'Sesli harf',
      gr: 'το φωνήεν',
      pron: 'to foníen',
      desc_tr: 'Ağzını açıp uzatarak söyleyebildiğin harf: α, ε, ο gibi.',
      desc_gr: 'Γράμμα που το λες με ανοιχτό στόμα και το τραβάς όσο θέλεις: α, ε, ο.',
    },
    {
      tr: 'Amfora (iki kulplu küp)',
      gr: 'ο αμφορέας',
      pron: 'o amforéas',
      desc_tr: 'İçinde şarap, zeytinyağı ya da tahıl saklanan büyük kap.',
      desc_gr: 'Μεγάλο αγγείο με δύο λαβές για κρασί, λάδι ή σιτάρι.',
    },
    {
      tr: 'Menderes',
      gr: 'ο μαίανδρος',
      pron: 'o méandhros',
      desc_tr: 'Köşeli köşeli kıvrılarak ilerleyen süs çizgisi.',
      desc_gr: 'Στολίδι με μια γραμμή που προχωρά και στρίβει σε γωνίες.',
    },
  ],
}
