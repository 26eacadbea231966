/*
 * Holds the quiz questions on the Greek gods and on Homer's epics, five in the first group and one
 * in the later group. Both arrays get 'history' and 'hist-ch3' from inChapter and so share one
 * chapter. In INITIAL_QUESTIONS the first group follows ten Dorian and four colony questions,
 * which puts it at indexes 14 to 18. The later group comes after the later Dorian and colony
 * questions, so the added entries repeat the chapter order of the first ones.
 */
import { inChapter } from './inChapter'

/**
 * Option ids need not be single letters; they only have to match correct exactly. In q-ch3-04 the
 * ids are words in Greek capitals, so a Latin letter of the same shape typed into one of the two
 * places would break the match without looking wrong. In q-ch3-02 the gods keep their order and
 * the objects rotate: opt2 gives Zeus the trident, Poseidon the staff and Hermes the lightning, so
 * no pair is right. With two epics in q-ch3-04 there is just one wrong arrangement, the swap,
 * hence two options.
 */
export const godQuestions = inChapter('history', 'hist-ch3', [
  {
    id: 'q-ch3-01',
    type: 'multiple_choice',
    source: 'Ders Kitabı S. 11 • Βιβλίο Μαθητή, σελίδα 11',
    q_tr: 'On iki büyük tanrı nerede <c1>otururdu</c1>?',
    q_gr: 'Πού <c1>κατοικούσαν</c1> οι δώδεκα μεγάλοι θεοί;',
    options: [
      { id: 'a', tr: '<c1>Olimpos</c1> Dağı’nın tepesinde', gr: 'Στην κορυφή του <c1>Ολύμπου</c1>' },
      { id: 'b', tr: '<c1>Ege</c1> Denizi’nin dibinde', gr: 'Στον βυθό του <c1>Αιγαίου</c1>' },
    ],
    correct: 'a',
    exp_tr: '<c1>Olimpos</c1> Yunanistan’ın en yüksek dağıdır. Tepesi hep bulutludur; tanrılar orada saklanır denirdi.',
    exp_gr:
      'Ο <c1>Όλυμπος</c1> είναι το πιο ψηλό βουνό της Ελλάδας. Η κορυφή του έχει σύννεφα· έλεγαν πως εκεί κρύβονται οι θεοί.',
  },
  {
    id: 'q-ch3-02',
    type: 'matching',
    source: 'Çalışma Kitabı S. 9 • Τετράδιο Εργασιών, αντιστοίχιση',
    priority_fix: true,
    q_tr: 'Eşleştir: <c1>Zeus</c1>, <c2>Poseidon</c2> ve <c3>Hermes</c3> elinde ne tutar?',
    q_gr: 'Αντιστοίχισε: Τι κρατούν ο <c1>Δίας</c1>, ο <c2>Ποσειδώνας</c2> και ο <c3>Ερμής</c3>;',
    options: [
      {
        id: 'opt1',
        tr: '<c1>Zeus</c1> şimşek, <c2>Poseidon</c2> üç dişli yaba, <c3>Hermes</c3> haberci değneği',
        gr: '<c1>Δίας</c1> κεραυνό, <c2>Ποσειδώνας</c2> τρίαινα, <c3>Ερμής</c3> κηρύκειο',
      },
      {
        id: 'opt2',
        tr: '<c1>Zeus</c1> üç dişli yaba, <c2>Poseidon</c2> haberci değneği, <c3>Hermes</c3> şimşek',
        gr: '<c1>Δίας</c1> τρίαινα, <c2>Ποσειδώνας</c2> κηρύκειο, <c3>Ερμής</c3> κεραυνό',
      },
      {
        id: 'opt3',
        tr: '<c1>Zeus</c1> haberci değneği, <c2>Poseidon</c2> şimşek, <c3>Hermes</c3> üç dişli yaba',
        gr: '<c1>Δίας</c1> κηρύκειο, <c2>Ποσειδώνας</c2> κεραυνό, <c3>Ερμής</c3> τρίαινα',
      },
    ],
    correct: 'opt1',
    exp_tr:
      'Gökyüzünün kralı <c1>Zeus</c1> şimşek atar, denizlerin kralı <c2>Poseidon</c2> yabasını vurur, haberci <c3>Hermes</c3> değneğini taşır.',
    exp_gr:
      'Ο <c1>Δίας</c1>, βασιλιάς του ουρανού, ρίχνει κεραυνούς. Ο <c2>Ποσειδώνας</c2> χτυπά με την τρίαινα. Ο αγγελιοφόρος <c3>Ερμής</c3> κρατά κηρύκειο.',
  },
  {
    id: 'q-ch3-03',
    type: 'fill_blank',
    source: 'Φύλλο εργασίας 4 • Çalışma kâğıdı 4, soru 1',
    q_tr: 'Boşluğu doldur: Başında miğferi, yanında baykuşu olan bilgelik tanrıçası ______.',
    q_gr: 'Συμπλήρωσε το κενό: Η θεά της σοφίας, με την περικεφαλαία και την κουκουβάγια, είναι η ______.',
    options: [
      { id: 'a', tr: '<c1>Athena</c1>, Atina’nın koruyucusu', gr: '<c1>Αθηνά</c1>, η προστάτιδα της Αθήνας' },
      { id: 'b', tr: '<c1>Hera</c1>, Zeus’un karısı', gr: '<c1>Ήρα</c1>, η γυναίκα του Δία' },
    ],
    correct: 'a',
    exp_tr: '<c1>Athena</c1> aklı ve el becerisini severdi. Atina şehri adını ondan aldı; baykuş da onun kuşudur.',
    exp_gr:
      'Η <c1>Αθηνά</c1> αγαπούσε το μυαλό και τα επιδέξια χέρια. Η Αθήνα πήρε το όνομά της και η κουκουβάγια είναι το πουλί της.',
  },
  {
    id: 'q-ch3-04',
    type: 'matching',
    source: 'Çalışma Kitabı S. 7 • Τετράδιο Εργασιών, διάγραμμα',
    q_tr: 'Eşleştir: Homeros’un destanları <c1>İlyada</c1> ile <c2>Odysseia</c2> neyi anlatır?',
    q_gr: 'Αντιστοίχισε: Τι διηγούνται τα έπη του Ομήρου, η <c1>Ιλιάδα</c1> και η <c2>Οδύσσεια</c2>;',
    options: [
      {
        id: 'ΙΛΙΑΔΑ__ΠΟΛΕΜΟΣ',
        tr: '<c1>İlyada</c1> Troya Savaşı’nı, <c2>Odysseia</c2> eve dönüşü',
        gr: 'Η <c1>Ιλιάδα</c1> τον πόλεμο της Τροίας, η <c2>Οδύσσεια</c2> την επιστροφή',
      },
      {
        id: 'ΙΛΙΑΔΑ__ΕΠΙΣΤΡΟΦΗ',
        tr: '<c1>İlyada</c1> eve dönüşü, <c2>Odysseia</c2> Troya Savaşı’nı',
        gr: 'Η <c1>Ιλιάδα</c1> την επιστροφή, η <c2>Οδύσσεια</c2> τον πόλεμο της Τροίας',
      },
    ],
    correct: 'ΙΛΙΑΔΑ__ΠΟΛΕΜΟΣ',
    exp_tr:
      'Troya’nın öbür adı İlion’dur: <c1>İlyada</c1> oradan gelir. <c2>Odysseia</c2> ise adını Odysseus’tan alır.',
    exp_gr:
      'Η Τροία λεγόταν και Ίλιον: από εκεί βγαίνει η <c1>Ιλιάδα</c1>. Η <c2>Οδύσσεια</c2> πήρε το όνομά της από τον Οδυσσέα.',
  },
  {
    id: 'q-ch3-05',
    type: 'multiple_choice',
    source: 'Ders Kitabı S. 13 • Βιβλίο Μαθητή, σελίδα 13',
    q_tr: 'Şehir şehir gezip destanları <c1>ezberden</c1> söyleyenlere ne denirdi?',
    q_gr: 'Πώς λέγονταν αυτοί που γύριζαν από πόλη σε πόλη και έλεγαν τα έπη <c1>απέξω</c1>;',
    options: [
      { id: 'a', tr: '<c1>Rapsodlar</c1>, gezgin ozanlar', gr: '<c1>Ραψωδοί</c1>, ταξιδιώτες τραγουδιστές' },
      { id: 'b', tr: '<c1>Helotlar</c1>, tarla işçileri', gr: '<c1>Είλωτες</c1>, εργάτες στα χωράφια' },
      { id: 'c', tr: '<c1>Çömlekçiler</c1>, kap ustaları', gr: '<c1>Κεραμείς</c1>, τεχνίτες των αγγείων' },
    ],
    correct: 'a',
    exp_tr: '<c1>Rapsodlar</c1> binlerce dizeyi ezbere bilirdi! Homeros’un şiirleri kitap olmadan önce böyle yaşadı.',
    exp_gr: 'Οι <c1>ραψωδοί</c1> ήξεραν απέξω χιλιάδες στίχους! Έτσι έζησαν τα ποιήματα του Ομήρου πριν γίνουν βιβλία.',
  },
])

/**
 * This matching entry pairs an action with a thing rather than a name with a thing: c1 covers
 * eating and the food, c2 drinking and the drink. The numbers therefore mean the same in the
 * question and in both options, in either language. The wrong option replaces both halves, bread
 * for ambrosia and milk for nectar, so knowing one half is enough to answer. Its ids are plain 'a'
 * and 'b', unlike those of the matching entries in the first group, and correct follows suit.
 */
export const laterGodQuestions = inChapter('history', 'hist-ch3', [
  {
    id: 'q-ch3-06',
    type: 'matching',
    source: 'Φύλλο εργασίας 4 • Çalışma kâğıdı 4, eşleştirme',
    q_tr: 'Eşleştir: Tanrılar ne <c1>yer</c1>, ne <c2>içerdi</c2>?',
    q_gr: 'Αντιστοίχισε: Τι <c1>έτρωγαν</c1> και τι <c2>έπιναν</c2> οι θεοί;',
    options: [
      {
        id: 'a',
        tr: '<c1>Ambrosia</c1> yer, <c2>nektar</c2> içerlerdi',
        gr: 'Έτρωγαν <c1>αμβροσία</c1> και έπιναν <c2>νέκταρ</c2>',
      },
      {
        id: 'b',
        tr: '<c1>Ekmek</c1> yer, <c2>süt</c2> içerlerdi',
        gr: 'Έτρωγαν <c1>ψωμί</c1> και έπιναν <c2>γάλα</c2>',
      },
    ],
    correct: 'a',
    exp_tr: '<c1>Ambrosia</c1> “ölümsüz” demektir. Bu yiyecek yüzünden tanrıların hiç yaşlanmadığına inanılırdı.',
    exp_gr: 'Η λέξη <c1>αμβροσία</c1> σημαίνει «αθάνατη». Πίστευαν πως με αυτή την τροφή οι θεοί δεν γερνούν ποτέ.',
  },
])
