import { inChapter } from './inChapter'

export const writingQuestions = inChapter('history', 'hist-ch4', [
  {
    id: 'q-ch4-01',
    type: 'multiple_choice',
    source: 'Ders Kitabı S. 15 • Βιβλίο Μαθητή, σελίδα 15',
    priority_fix: true,
    q_tr: 'Yunanlar <c1>alfabeyi</c1> hangi halktan öğrendi?',
    q_gr: 'Από ποιον λαό έμαθαν οι Έλληνες το <c1>αλφάβητο</c1>;',
    options: [
      { id: 'a', tr: '<c1>Fenikelilerden</c1>, denizci bir halktan', gr: 'Από τους <c1>Φοίνικες</c1>, λαό ναυτικών' },
      {
        id: 'b',
        tr: '<c1>Mısırlılardan</c1>, piramit yapanlardan',
        gr: 'Από τους <c1>Αιγυπτίους</c1>, λαό των πυραμίδων',
      },
      {
        id: 'c',
        tr: '<c1>Troyalılardan</c1>, surları olan şehirden',
        gr: 'Από τους <c1>Τρώες</c1>, λαό με ψηλά τείχη',
      },
    ],
    correct: 'a',
    exp_tr:
      '<c1>Fenikeliler</c1> gemileriyle her limana uğrardı. Alışverişte yazı işe yarar: Yunanlar da bunu gördü ve öğrendi.',
    exp_gr:
      'Οι <c1>Φοίνικες</c1> πήγαιναν με τα πλοία τους σε κάθε λιμάνι. Στο εμπόριο η γραφή βοηθά: οι Έλληνες το είδαν και την έμαθαν.',
  },
  {
    id: 'q-ch4-02',
    type: 'multiple_choice',
    source: 'Φύλλο εργασίας 5 • Çalışma kâğıdı 5, soru 2',
    priority_fix: true,
    q_tr: 'Yunanlar Fenike harflerine neyi <c1>ekledi</c1>?',
    q_gr: 'Τι <c1>πρόσθεσαν</c1> οι Έλληνες στα γράμματα των Φοινίκων;',
    options: [
      { id: 'a', tr: '<c1>Sesli harfleri</c1>: Α, Ε, Ι, Ο, Υ', gr: 'Τα <c1>φωνήεντα</c1>: Α, Ε, Ι, Ο, Υ' },
      { id: 'b', tr: '<c1>Sayıları</c1>: bir, iki, üç', gr: 'Τους <c1>αριθμούς</c1>: ένα, δύο, τρία' },
    ],
    correct: 'a',
    exp_tr:
      'Fenike yazısında yalnız sessiz harfler vardı. <c1>Sesli harfler</c1> gelince her kelime söylendiği gibi yazıldı.',
    exp_gr: 'Η φοινικική γραφή είχε μόνο σύμφωνα. Με τα <c1>φωνήεντα</c1> κάθε λέξη γραφόταν όπως ακούγεται.',
  },
  {
    id: 'q-ch4-03',
    type: 'matching',
    source: 'Çalışma Kitabı S. 8 • Τετράδιο Εργασιών, αντιστοίχιση',
    q_tr: 'Eşleştir: <c1>Amfora</c1> ve <c2>bronz at</c2> ne işe yarardı?',
    q_gr: 'Αντιστοίχισε: Σε τι χρησίμευαν ο <c1>αμφορέας</c1> και το <c2>χάλκινο άλογο</c2>;',
    options: [
      {
        id: 'opt1',
        tr: '<c1>Amforada</c1> yağ saklanır, <c2>at</c2> tanrılara armağan edilirdi',
        gr: 'Στον <c1>αμφορέα</c1> φύλαγαν λάδι, το <c2>άλογο</c2> το χάριζαν στους θεούς',
      },
      {
        id: 'opt2',
        tr: '<c1>Amfora</c1> kitap gibi okunur, <c2>atta</c2> yağ saklanırdı',
        gr: 'Τον <c1>αμφορέα</c1> τον διάβαζαν σαν βιβλίο, στο <c2>άλογο</c2> φύλαγαν λάδι',
      },
    ],
    correct: 'opt1',
    exp_tr:
      '<c1>Amfora</c1> iki kulplu büyük bir küptür. Küçük <c2>bronz atlar</c2> ise tapınaklara bırakılan armağanlardı.',
    exp_gr:
      'Ο <c1>αμφορέας</c1> είναι μεγάλο αγγείο με δύο λαβές. Τα μικρά <c2>χάλκινα άλογα</c2> τα άφηναν δώρα στους ναούς.',
  },
  {
    id: 'q-ch4-04',
    type: 'multiple_choice',
    source: 'Çalışma Kitabı S. 8 • Τετράδιο Εργασιών, άσκηση 2',
    priority_fix: true,
    q_tr: 'Bu çağın ustaları <c1>vazoları</c1> hangi şekillerle süslerdi?',
    q_gr: 'Με ποια σχήματα στόλιζαν τα <c1>αγγεία</c1> οι τεχνίτες αυτής της εποχής;',
    options: [
      {
        id: 'a',
        tr: '<c1>Daire</c1>, <c2>üçgen</c2> ve menderes',
        gr: '<c1>Κύκλο</c1>, <c2>τρίγωνο</c2> και μαίανδρο',
      },
      {
        id: 'b',
        tr: '<c1>Kalp</c1>, <c2>hilal</c2> ve yıldız',
        gr: '<c1>Καρδιά</c1>, <c2>μισοφέγγαρο</c2> και αστέρι',
      },
    ],
    correct: 'a',
    exp_tr:
      'Düzgün şekilleri severlerdi: <c1>daire</c1>, <c2>üçgen</c2>, kare, eşkenar dörtgen. Geometrik sanatın adı buradan gelir.',
    exp_gr:
      'Αγαπούσαν τα κανονικά σχήματα: <c1>κύκλο</c1>, <c2>τρίγωνο</c2>, τετράγωνο, ρόμβο. Γι’ αυτό η τέχνη λέγεται γεωμετρική.',
  },
])

export const laterWritingQuestions = inChapter('history', 'hist-ch4', [
  {
    id: 'q-ch4-05',
    type: 'multiple_choice',
    source: 'Ders Kitabı S. 14 • Βιβλίο Μαθητή, σελίδα 14',
    q_tr: 'Yunan alfabesinin ilk yazıları nasıl <c1>görünürdü</c1>?',
    q_gr: 'Πώς <c1>έμοιαζαν</c1> οι πρώτες επιγραφές με το ελληνικό αλφάβητο;',
    options: [
      { id: 'a', tr: 'Yalnız <c1>büyük harf</c1>, arada boşluk yok', gr: 'Μόνο <c1>κεφαλαία</c1>, χωρίς κενά ανάμεσα' },
      { id: 'b', tr: 'Yalnız <c1>küçük harf</c1>, arada nokta var', gr: 'Μόνο <c1>μικρά</c1>, με τελείες ανάμεσα' },
    ],
    correct: 'a',
    exp_tr:
      'Taşa ve kaba kazımak için düz çizgili <c1>büyük harfler</c1> kolaydı. Küçük harfler çok sonra ortaya çıktı.',
    exp_gr:
      'Τα <c1>κεφαλαία</c1> με τις ίσιες γραμμές χαράζονταν εύκολα σε πέτρα και πηλό. Τα μικρά γράμματα ήρθαν πολύ αργότερα.',
  },
  {
    id: 'q-ch4-06',
    type: 'multiple_choice',
    source: 'Φύλλο εργασίας 6 • Çalışma kâğıdı 6, soru 3',
    q_tr: 'Köşeli köşeli kıvrılan süse neden <c1>menderes</c1> denir?',
    q_gr: 'Γιατί λέγεται <c1>μαίανδρος</c1> το στολίδι που στρίβει σε γωνίες;',
    options: [
      {
        id: 'a',
        tr: 'Kıvrım kıvrım akan bir <c1>ırmaktan</c1> dolayı',
        gr: 'Από έναν <c1>ποταμό</c1> με πολλές στροφές',
      },
      { id: 'b', tr: 'Çok güçlü olan bir <c1>kraldan</c1> dolayı', gr: 'Από έναν <c1>βασιλιά</c1> με μεγάλη δύναμη' },
      { id: 'c', tr: 'Uzakta duran bir <c1>adadan</c1> dolayı', gr: 'Από ένα <c1>νησί</c1> πολύ μακρινό' },
    ],
    correct: 'a',
    exp_tr:
      'Büyük <c1>Menderes</c1> Anadolu’da akan, durmadan kıvrılan bir ırmaktır. Süs de tıpkı onun gibi döner durur.',
    exp_gr:
      'Ο <c1>Μαίανδρος</c1> είναι ένας ποταμός της Μικράς Ασίας που στρίβει συνέχεια. Έτσι στρίβει και το στολίδι.',
  },
])
