/*
 * Groups three short chapters from outside history: the Greek alphabet, geometric shapes, and the
 * mountains, rivers and seas of Greece. They are separate exports that share no state, and their
 * id prefixes lang, math and env tell the subjects apart. They have the same layout as the history
 * lessons but are smaller, with a single section each. Their examples reach back to the history
 * material, such as shapes painted on vases or the river Evrotas.
 */
import type { CurriculumChapter } from '../records'

/**
 * The counts have to add up: seven vowels and seventeen consonants make the 24 letters named in
 * the summary, a total the writing lesson's word list also gives. Greek sample letters and words
 * stay in Greek script inside the Turkish text, since they are what is being taught. The syllable
 * example κα-λη-μέ-ρα splits into four parts with one vowel sound in each, and its accent on the
 * third shows the tonos at work.
 */
export const letters: CurriculumChapter = {
  id: 'lang-ch1',
  code: 'Dil 1 • Γλώσσα 1',
  unit_tr: 'Harfler',
  unit_gr: 'Γράμματα',
  title_tr: 'Harfler ve Vurgu',
  title_gr: 'Τα γράμματα και ο τόνος',
  sources_label: 'Yunanca Dil Kitabı • Sınıf defteri • Τετράδιο Γλώσσας',
  summary_tr:
    'Yunan alfabesinde <c1>24 harf</c1> vardır. Kelimenin üstündeki küçük çizgiye <c2>tonos</c2> denir: hangi heceyi daha güçlü söyleyeceğini gösterir.',
  summary_gr:
    'Το ελληνικό αλφάβητο έχει <c1>24 γράμματα</c1>. Η μικρή γραμμή πάνω στη λέξη λέγεται <c2>τόνος</c2>: μας δείχνει ποια συλλαβή θα πούμε πιο δυνατά.',
  sections: [
    {
      title_tr: '1. Sesli harfler, büyük harfler',
      title_gr: '1. Φωνήεντα και κεφαλαία',
      bullets: [
        {
          tr: 'Yunan alfabesinin yedi <c1>sesli harfi</c1> vardır: <c2>α, ε, η, ι, ο, υ, ω</c2>. Kalan on yedi harf <c3>sessizdir</c3>.',
          gr: 'Το ελληνικό αλφάβητο έχει επτά <c1>φωνήεντα</c1>: <c2>α, ε, η, ι, ο, υ, ω</c2>. Τα άλλα δεκαεπτά γράμματα είναι <c3>σύμφωνα</c3>.',
        },
        {
          tr: 'Alfabedeki her harfin bir büyüğü, bir küçüğü vardır. Cümleler ve <c1>özel isimler</c1> <c2>büyük harfle</c2> başlar: <c3>Αθήνα</c3>, <c4>Λόμι</c4>.',
          gr: 'Κάθε γράμμα του αλφαβήτου έχει ένα κεφαλαίο και ένα μικρό. Οι προτάσεις και τα <c1>κύρια ονόματα</c1> αρχίζουν με <c2>κεφαλαίο</c2>: <c3>Αθήνα</c3>, <c4>Λόμι</c4>.',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Vurgu işareti',
      gr: 'ο τόνος',
      pron: 'o tónos',
      desc_tr: 'Güçlü söylenen sesli harfin üstüne konan küçük çizgi.',
      desc_gr: 'Η μικρή γραμμή πάνω στο φωνήεν που το λέμε πιο δυνατά.',
    },
    {
      tr: 'Hece',
      gr: 'η συλλαβή',
      pron: 'i sillaví',
      desc_tr: 'Bir sesli harfin çevresinde, bir solukta söylenen sesler: κα-λη-μέ-ρα.',
      desc_gr: 'Οι ήχοι που λέμε μαζί γύρω από ένα φωνήεν: κα-λη-μέ-ρα.',
    },
  ],
}

/**
 * The worked sum is written into both languages, so changing the side of 5 means changing the
 * product as well: 4 × 5 = 20. The rule is worded for triangles and squares because adding up
 * sides does not work for a circle, which the summary also names. In the Greek bullet the dot of
 * εκ. sits inside c2 and also ends the sentence, while the Turkish goes on with eder. The bracket
 * in Çevre (uzunluk) separates perimeter from environment, the sense çevre has in the next
 * chapter's code.
 */
export const shapes: CurriculumChapter = {
  id: 'math-ch1',
  code: 'Matematik 1 • Μαθηματικά 1',
  unit_tr: 'Geometri',
  unit_gr: 'Γεωμετρία',
  title_tr: 'Geometrik Şekiller',
  title_gr: 'Γεωμετρικά σχήματα',
  sources_label: 'Matematik Kitabı • Sınıf defteri • Τετράδιο Μαθηματικών',
  summary_tr:
    'Eski ustaların vazolara çizdiği şekiller matematikte de karşımıza çıkar: <c1>üçgen</c1>, <c2>kare</c2> ve <c3>daire</c3>. Kenarlarını sayabilir, çevrelerini ölçebilirsin.',
  summary_gr:
    'Τα σχήματα που ζωγράφιζαν οι παλιοί τεχνίτες στα αγγεία τα βρίσκουμε και στα μαθηματικά: <c1>τρίγωνο</c1>, <c2>τετράγωνο</c2> και <c3>κύκλος</c3>. Μπορείς να μετρήσεις τις πλευρές και την περίμετρό τους.',
  sections: [
    {
      title_tr: '1. Kenarlar ve çevre',
      title_gr: '1. Πλευρές και περίμετρος',
      bullets: [
        {
          tr: '<c1>Üçgenin</c1> üç, <c2>karenin</c2> dört kenarı vardır. Karenin bütün kenarları <c3>eşittir</c3>.',
          gr: 'Το <c1>τρίγωνο</c1> έχει τρεις πλευρές, το <c2>τετράγωνο</c2> τέσσερις. Όλες οι πλευρές του τετραγώνου είναι <c3>ίσες</c3>.',
        },
        {
          tr: 'Üçgenin ya da karenin <c1>çevresi</c1>, kenarlarının toplamıdır. Kenarı 5 cm olan karenin çevresi <c2>4 × 5 = 20 cm</c2> eder.',
          gr: 'Η <c1>περίμετρος</c1> ενός τριγώνου ή ενός τετραγώνου είναι το άθροισμα των πλευρών του. Αν η πλευρά του τετραγώνου είναι 5 εκ., η περίμετρος είναι <c2>4 × 5 = 20 εκ.</c2>',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Çevre (uzunluk)',
      gr: 'η περίμετρος',
      pron: 'i perímetros',
      desc_tr: 'Bir üçgenin ya da karenin kenarlarını baştan sona dolaşınca yürüdüğün yol.',
      desc_gr: 'Ο δρόμος που κάνεις όταν γυρίζεις γύρω γύρω ένα τρίγωνο ή ένα τετράγωνο.',
    },
  ],
}

/**
 * Pindos and Evrotas are names the Dorians lesson introduces, and here they return as geography,
 * so keep the spellings alike. The Greek bullets use the neuter plural ποτάμια, but the headword
 * is the masculine ο ποταμός, the form that accompanies Evrotas in the history text. East and west
 * must stay with their seas in both languages: c1 is the Aegean, c2 the Ionian. The latter lies
 * west of Greece and is not the Anatolian coast where the colonies lesson places the Ionians.
 */
export const landscapes: CurriculumChapter = {
  id: 'env-ch1',
  code: 'Çevre 1 • Περιβάλλον 1',
  unit_tr: 'Ülkemin doğası',
  unit_gr: 'Η φύση της χώρας μου',
  title_tr: 'Dağlar, Irmaklar, Denizler',
  title_gr: 'Βουνά, ποτάμια, θάλασσες',
  sources_label: 'Çevre Kitabı • Duvar haritası • Χάρτης της τάξης',
  summary_tr:
    'Yunanistan’ın haritasına bakınca önce <c1>dağları</c1> görürsün. Aralarından <c2>ırmaklar</c2> akar, çevresini de masmavi <c3>denizler</c3> sarar.',
  summary_gr:
    'Όταν κοιτάς τον χάρτη της Ελλάδας, βλέπεις πρώτα τα <c1>βουνά</c1>. Ανάμεσά τους κυλούν <c2>ποτάμια</c2> και γύρω γύρω απλώνονται καταγάλανες <c3>θάλασσες</c3>.',
  sections: [
    {
      title_tr: '1. Dağdan denize',
      title_gr: '1. Από το βουνό στη θάλασσα',
      bullets: [
        {
          tr: 'Ülkenin en uzun sıradağları <c1>Pindos</c1>’tur. Yağmur ve eriyen kar buradan <c2>ırmaklara</c2> iner.',
          gr: 'Η πιο μεγάλη οροσειρά της χώρας είναι η <c1>Πίνδος</c1>. Από εκεί η βροχή και το λιωμένο χιόνι κατεβαίνουν στα <c2>ποτάμια</c2>.',
        },
        {
          tr: 'Doğuda <c1>Ege Denizi</c1>, batıda <c2>İyon Denizi</c2> vardır. İçlerinde irili ufaklı binlerce <c3>ada</c3> bulunur.',
          gr: 'Στα ανατολικά είναι το <c1>Αιγαίο Πέλαγος</c1> και στα δυτικά το <c2>Ιόνιο</c2>. Μέσα τους υπάρχουν χιλιάδες μικρά και μεγάλα <c3>νησιά</c3>.',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Irmak',
      gr: 'ο ποταμός',
      pron: 'o potamós',
      desc_tr: 'Dağdan denize akan büyük su. Evrotas da bir ırmaktır.',
      desc_gr: 'Το μεγάλο νερό που κυλά από το βουνό ως τη θάλασσα, όπως ο Ευρώτας.',
    },
    {
      tr: 'Ada',
      gr: 'το νησί',
      pron: 'to nisí',
      desc_tr: 'Dört yanı denizle çevrili kara parçası. Ege Denizi adalarla doludur.',
      desc_gr: 'Στεριά με θάλασσα γύρω γύρω. Το Αιγαίο Πέλαγος είναι γεμάτο νησιά.',
    },
  ],
}
