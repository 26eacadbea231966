/*
 * Collects one question each for language, maths and environment into a single list. Because
 * inChapter applies one subject and one chapter to a whole call, each question is wrapped in its
 * own call and the results are spread together. bank.ts inserts the list after the archaic
 * questions and before the later additions to the history chapters.
 */
import { inChapter } from './inChapter'

/**
 * The array needs no type annotation, as inChapter already returns LessonQuestion[]. To add a
 * second question to one of these chapters, put it inside the existing call, where it gets the
 * same ids. In q-lang-01 row a has vowels alone, row b fails on β and κ, and row c on μ, ν and π
 * although ο is a vowel; the explanation lists all seven vowels to check a new row against.
 */
export const otherSubjectQuestions = [
  ...inChapter('language', 'lang-ch1', [
    {
      id: 'q-lang-01',
      type: 'multiple_choice',
      source: 'Sınıf defteri • Τετράδιο Γλώσσας, άσκηση 1',
      priority_fix: true,
      q_tr: 'Hangi sırada yalnız <c1>sesli harfler</c1> vardır?',
      q_gr: 'Σε ποια σειρά υπάρχουν μόνο <c1>φωνήεντα</c1>;',
      options: [
        { id: 'a', tr: 'Birinci sıra: <c1>α, ε, η, ω</c1>', gr: 'Πρώτη σειρά: <c1>α, ε, η, ω</c1>' },
        { id: 'b', tr: 'İkinci sıra: <c1>α, β, η, κ</c1>', gr: 'Δεύτερη σειρά: <c1>α, β, η, κ</c1>' },
        { id: 'c', tr: 'Üçüncü sıra: <c1>μ, ν, ο, π</c1>', gr: 'Τρίτη σειρά: <c1>μ, ν, ο, π</c1>' },
      ],
      correct: 'a',
      exp_tr: 'Yedi sesli harfi bir şarkı gibi söyle: <c1>α, ε, η, ι, ο, υ, ω</c1>. Öbürlerinin hepsi sessizdir.',
      exp_gr: 'Πες τα επτά φωνήεντα σαν τραγούδι: <c1>α, ε, η, ι, ο, υ, ω</c1>. Όλα τα άλλα είναι σύμφωνα.',
    },
  ]),
  ...inChapter('math', 'math-ch1', [
    {
      id: 'q-math-01',
      type: 'multiple_choice',
      source: 'Sınıf defteri • Τετράδιο Μαθηματικών, άσκηση 3',
      q_tr: 'Kenarı <c1>6 cm</c1> olan bir karenin çevresi kaç santimetredir?',
      q_gr: 'Ένα τετράγωνο έχει πλευρά <c1>6 εκ.</c1> Πόσα εκατοστά είναι η περίμετρός του;',
      options: [
        { id: 'a', tr: '4 × 6 = <c1>24</c1> santimetre', gr: '4 × 6 = <c1>24</c1> εκατοστά' },
        { id: 'b', tr: '3 × 6 = <c1>18</c1> santimetre', gr: '3 × 6 = <c1>18</c1> εκατοστά' },
      ],
      correct: 'a',
      exp_tr: 'Karenin <c1>dört</c1> eşit kenarı vardır: 6 + 6 + 6 + 6 = 24. Üçgenin ise üç kenarı olurdu.',
      exp_gr: 'Το τετράγωνο έχει <c1>τέσσερις</c1> ίσες πλευρές: 6 + 6 + 6 + 6 = 24. Το τρίγωνο θα είχε τρεις.',
    },
  ]),
  ...inChapter('environment', 'env-ch1', [
    {
      id: 'q-env-01',
      type: 'multiple_choice',
      source: 'Duvar haritası • Χάρτης της τάξης, ερώτηση 2',
      q_tr: 'Yunanistan’ın <c1>doğusundaki</c1> adalarla dolu deniz hangisidir?',
      q_gr: 'Ποια θάλασσα με πολλά νησιά βρίσκεται στα <c1>ανατολικά</c1> της Ελλάδας;',
      options: [
        { id: 'a', tr: '<c1>Ege</c1> Denizi', gr: 'Το <c1>Αιγαίο</c1> Πέλαγος' },
        { id: 'b', tr: '<c1>İyon</c1> Denizi', gr: 'Το <c1>Ιόνιο</c1> Πέλαγος' },
      ],
      correct: 'a',
      exp_tr: 'Güneş <c1>Ege</c1> Denizi’nin üstünden doğar, İyon Denizi’nin üstünde batar. Böyle hatırlayabilirsin!',
      exp_gr: 'Ο ήλιος ανατέλλει πάνω από το <c1>Αιγαίο</c1> και δύει στο Ιόνιο. Έτσι θα το θυμάσαι εύκολα!',
    },
  ]),
]
