/*
 * Holds the quiz questions on Greek colonies, split into a first group of four and a later group
 * of one. Both go through inChapter with the same 'history' and 'hist-ch2', so the two groups
 * belong to one chapter although they are separate arrays. The split exists for bank.ts, which
 * places the first group straight after the first Dorian questions and the later one near the end
 * of INITIAL_QUESTIONS. To keep that order, a new question belongs at the end of the bank, not
 * inside the first group.
 */
import { inChapter } from './inChapter'

/**
 * A matching question is stored as a choice between complete answers: each option of q-ch2-03
 * spells out all three pairs, and correct names the option 'correct_map'. The places keep the
 * order north, middle, south while the peoples rotate, so neither wrong map has a single pair
 * right. The tag number follows the people, not the position: Aioller is c1 in the question and
 * stays c1 in wrong_map1, where it comes second. Renumbering the tags by position would break the
 * link between question, options and explanation.
 */
export const colonyQuestions = inChapter('history', 'hist-ch2', [
  {
    id: 'q-ch2-01',
    type: 'multiple_choice',
    source: 'Defter notu 9/10 • Τετράδιο Ιστορίας, ερώτηση 2',
    priority_fix: true,
    q_tr: 'Yunanlar neden uzak kıyılarda <c1>koloniler</c1> kurdu?',
    q_gr: 'Γιατί ίδρυσαν οι Έλληνες <c1>αποικίες</c1> σε μακρινές ακτές;',
    options: [
      { id: 'a', tr: '<c1>Toprak</c1> herkese yetmiyordu', gr: 'Η <c1>γη</c1> δεν έφτανε για όλους' },
      { id: 'b', tr: '<c1>Kar</c1> görmek istiyorlardı', gr: 'Ήθελαν να δουν <c1>χιόνι</c1>' },
      { id: 'c', tr: '<c1>Kralları</c1> onları kovmuştu', gr: 'Τους είχε διώξει ο <c1>βασιλιάς</c1> τους' },
    ],
    correct: 'a',
    exp_tr:
      'İnsanlar çoğalmış, <c1>toprak</c1> azalmıştı; üstelik Dorlar da gelmişti. Denizin öbür yakasında yer vardı.',
    exp_gr:
      'Οι άνθρωποι είχαν γίνει πολλοί και η <c1>γη</c1> ήταν λίγη· είχαν έρθει και οι Δωριείς. Στην άλλη άκρη της θάλασσας υπήρχε χώρος.',
  },
  {
    id: 'q-ch2-02',
    type: 'fill_blank',
    source: 'Çalışma Kitabı S. 6 • Τετράδιο Εργασιών, άσκηση 1',
    q_tr: 'Boşluğu doldur: Gemilerin yola çıktığı eski şehre, yani ana şehre ______ denir.',
    q_gr: 'Συμπλήρωσε το κενό: Η παλιά πόλη, απ’ όπου έφυγαν τα πλοία, λέγεται ______.',
    options: [
      { id: 'a', tr: '<c1>Metropolis</c1> (ana şehir)', gr: '<c1>μητρόπολη</c1> (μητέρα πόλη)' },
      { id: 'b', tr: '<c1>Koloni</c1> (yeni şehir)', gr: '<c1>αποικία</c1> (νέα πόλη)' },
    ],
    correct: 'a',
    exp_tr: 'Yunancada “mitera” anne, “polis” şehir demektir. <c1>Metropolis</c1>, kolonilerin “anne şehridir”.',
    exp_gr: 'Η λέξη <c1>μητρόπολη</c1> βγαίνει από τη «μητέρα» και την «πόλη»: είναι η μητέρα των αποικιών.',
  },
  {
    id: 'q-ch2-03',
    type: 'matching',
    source: 'Çalışma Kitabı S. 6 • Τετράδιο Εργασιών, αντιστοίχιση',
    q_tr: 'Eşleştir: <c1>Aioller</c1>, <c2>İyonlar</c2> ve <c3>Dorlar</c3> Anadolu kıyısının neresine yerleşti?',
    q_gr: 'Αντιστοίχισε: Πού εγκαταστάθηκαν στη Μικρά Ασία οι <c1>Αιολείς</c1>, οι <c2>Ίωνες</c2> και οι <c3>Δωριείς</c3>;',
    options: [
      {
        id: 'correct_map',
        tr: '<c1>Aioller</c1> kuzey, <c2>İyonlar</c2> orta, <c3>Dorlar</c3> güney',
        gr: '<c1>Αιολείς</c1> βόρεια, <c2>Ίωνες</c2> στη μέση, <c3>Δωριείς</c3> νότια',
      },
      {
        id: 'wrong_map1',
        tr: '<c3>Dorlar</c3> kuzey, <c1>Aioller</c1> orta, <c2>İyonlar</c2> güney',
        gr: '<c3>Δωριείς</c3> βόρεια, <c1>Αιολείς</c1> στη μέση, <c2>Ίωνες</c2> νότια',
      },
      {
        id: 'wrong_map2',
        tr: '<c2>İyonlar</c2> kuzey, <c3>Dorlar</c3> orta, <c1>Aioller</c1> güney',
        gr: '<c2>Ίωνες</c2> βόρεια, <c3>Δωριείς</c3> στη μέση, <c1>Αιολείς</c1> νότια',
      },
    ],
    correct: 'correct_map',
    exp_tr:
      'Haritada yukarıdan aşağıya say: <c1>Aioller</c1>, <c2>İyonlar</c2>, <c3>Dorlar</c3>. Kuzeyden güneye üç komşu!',
    exp_gr:
      'Μέτρα στον χάρτη από πάνω προς τα κάτω: <c1>Αιολείς</c1>, <c2>Ίωνες</c2>, <c3>Δωριείς</c3>. Τρεις γείτονες από τον βορρά ως τον νότο!',
  },
  {
    id: 'q-ch2-04',
    type: 'multiple_choice',
    source: 'Ders Kitabı S. 10 • Βιβλίο Μαθητή, σελίδα 10',
    q_tr: 'Yola çıkanlar ana şehirden yanlarına hangi <c1>kutsal</c1> şeyi alırdı?',
    q_gr: 'Τι <c1>ιερό</c1> έπαιρναν μαζί τους οι άποικοι από τη μητρόπολη;',
    options: [
      { id: 'a', tr: 'Şehrin ocağındaki <c1>ateşi</c1>', gr: 'Τη <c1>φωτιά</c1> από την εστία της πόλης' },
      { id: 'b', tr: 'Şehrin kapısındaki <c1>anahtarı</c1>', gr: 'Το <c1>κλειδί</c1> από την πύλη της πόλης' },
    ],
    correct: 'a',
    exp_tr: 'Koloni, ocağını ana şehirden gelen <c1>ateşle</c1> yakardı. Bu, iki şehrin akraba olduğunu gösterirdi.',
    exp_gr:
      'Η αποικία άναβε την εστία της με τη <c1>φωτιά</c1> της μητρόπολης. Έτσι έδειχναν ότι οι δύο πόλεις είναι συγγενείς.',
  },
])

/**
 * The id carries on from q-ch2-04, so ids stay distinct across both arrays of the chapter. Tag
 * numbers have meaning only within one text and its translation: in the question c1, c2 and c3
 * mark Milet, Efes and Foça, while in the options c1 marks the people to choose. The answer 'a',
 * the İyonlar in the middle, has to agree with the map order given in q-ch2-03.
 */
export const laterColonyQuestions = inChapter('history', 'hist-ch2', [
  {
    id: 'q-ch2-05',
    type: 'multiple_choice',
    source: 'Φύλλο εργασίας 3 • Çalışma kâğıdı 3, soru 4',
    q_tr: '<c1>Milet</c1>, <c2>Efes</c2> ve <c3>Foça</c3> hangi boyun şehirleridir?',
    q_gr: 'Σε ποιο φύλο ανήκαν η <c1>Μίλητος</c1>, η <c2>Έφεσος</c2> και η <c3>Φώκαια</c3>;',
    options: [
      { id: 'a', tr: '<c1>İyonların</c1> şehirleri', gr: 'Στους <c1>Ίωνες</c1>, στη μέση' },
      { id: 'b', tr: '<c1>Dorların</c1> şehirleri', gr: 'Στους <c1>Δωριείς</c1>, στον νότο' },
      { id: 'c', tr: '<c1>Aiollerin</c1> şehirleri', gr: 'Στους <c1>Αιολείς</c1>, στον βορρά' },
    ],
    correct: 'a',
    exp_tr: 'Üçü de Anadolu’nun orta batı kıyısındadır. Orada <c1>İyonlar</c1> yaşardı; bölgenin adı da İyonya’dır.',
    exp_gr:
      'Και οι τρεις βρίσκονται στη μέση της δυτικής ακτής. Εκεί ζούσαν οι <c1>Ίωνες</c1>, γι’ αυτό ο τόπος λέγεται Ιωνία.',
  },
])
