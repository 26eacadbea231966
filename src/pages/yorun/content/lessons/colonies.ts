/*
 * Supplies a Turkish and Greek lesson on the Greek settlements along the coast of Anatolia, as one
 * plain data object with no logic. A summary leads into sections that move from the reasons for
 * leaving to the places where three tribes settled, and a word list then defines terms the bullets
 * have used. Apart from id, code, sources_label and pron, the texts come in tr and gr pairs that
 * tell the same thing. Numbered markers, from c1 upwards, tie a phrase in one language to its
 * counterpart in the other. The import is type-only, so it checks the object's shape and is erased
 * on compilation.
 */
import type { CurriculumChapter } from '../records'

/**
 * Keep the same marker numbers on both sides of a pair: in the Ionian bullet c2 is Milet and
 * Μίλητος, c3 Efes and Έφεσος, c4 Foça and Φώκαια. Numbering restarts at c1 in each marked string.
 * A Turkish ending that follows an apostrophe stays outside the marker, as ’nun does after
 * Anadolu. Those apostrophes are curly because a straight one would end the single-quoted literal.
 * The semicolon in Γιατί έφυγαν; is the Greek question mark, so it must not become a full stop.
 * The review lesson repeats the north, middle, south order of the tribes, so change both together.
 */
export const colonies: CurriculumChapter = {
  id: 'hist-ch2',
  code: 'Bölüm 2 • Κεφ. 2',
  unit_tr: 'Geometrik Çağ',
  unit_gr: 'Γεωμετρικά χρόνια',
  title_tr: 'İlk Koloniler (Ders Kitabı S. 9-10)',
  title_gr: 'Οι πρώτες αποικίες',
  sources_label: 'Ders Kitabı S. 9-10 • Çalışma Kitabı S. 6 • Φύλλο εργασίας 3',
  summary_tr:
    'Yurtları dar gelen Yunanlar gemilere binip <c1>Ege Denizi</c1>’ni geçti. <c2>Anadolu</c2> kıyısında yeni şehirler, yani <c3>koloniler</c3> kurdular: Aioller kuzeyde, İyonlar ortada, Dorlar güneyde.',
  summary_gr:
    'Οι Έλληνες που δεν χωρούσαν πια στον τόπο τους πέρασαν με πλοία το <c1>Αιγαίο Πέλαγος</c1>. Στα παράλια της <c2>Μικράς Ασίας</c2> ίδρυσαν νέες πόλεις, τις <c3>αποικίες</c3>: οι Αιολείς βόρεια, οι Ίωνες στη μέση, οι Δωριείς νότια.',
  sections: [
    {
      title_tr: '1. Neden yola çıktılar?',
      title_gr: '1. Γιατί έφυγαν;',
      bullets: [
        {
          tr: 'Dorlar gelince pek çok Yunan <c1>yurdundan</c1> ayrıldı. Yeni bir yaşam kurmak için <c2>gemilere</c2> bindiler.',
          gr: 'Όταν ήρθαν οι Δωριείς, πολλοί Έλληνες άφησαν την <c1>πατρίδα</c1> τους. Μπήκαν σε <c2>πλοία</c2> για να φτιάξουν μια καινούρια ζωή.',
        },
        {
          tr: 'Toprak azdı, insanlar ise çoğalmıştı. Herkesi doyuracak kadar <c1>tarla</c1> kalmamıştı.',
          gr: 'Η γη ήταν λίγη και οι άνθρωποι είχαν γίνει πολλοί. Δεν έφταναν τα <c1>χωράφια</c1> για να τους θρέψουν όλους.',
        },
        {
          tr: 'Adadan adaya atlayarak <c1>Ege Denizi</c1>’ni geçtiler ve <c2>Anadolu</c2>’nun batı kıyısına vardılar.',
          gr: 'Από νησί σε νησί πέρασαν το <c1>Αιγαίο Πέλαγος</c1> και έφτασαν στα δυτικά παράλια της <c2>Μικράς Ασίας</c2>.',
        },
        {
          tr: 'Uzakta kurulan yeni şehre <c1>koloni</c1> denir. Yola çıkanların geldiği eski şehir <c2>metropolis</c2>, yani ana şehirdir.',
          gr: 'Η νέα πόλη που ιδρύεται μακριά λέγεται <c1>αποικία</c1>. Η παλιά πόλη, απ’ όπου ξεκίνησαν οι άποικοι, είναι η <c2>μητρόπολη</c2>.',
        },
        {
          tr: 'Gidenler ana şehrin ocağından <c1>kutsal ateşi</c1> yanlarına alırdı. Böylece iki şehir birbirine <c2>akraba</c2> gibi bağlı kalırdı.',
          gr: 'Όσοι έφευγαν έπαιρναν μαζί τους την <c1>ιερή φωτιά</c1> από την εστία της πόλης τους. Έτσι οι δύο πόλεις έμεναν δεμένες σαν <c2>συγγενείς</c2>.',
        },
      ],
    },
    {
      title_tr: '2. Üç boy, üç kıyı',
      title_gr: '2. Τρία φύλα, τρεις ακτές',
      bullets: [
        {
          tr: '<c1>Aioller</c1> kuzeye gitti: <c2>Midilli</c2> adasına ve adanın karşısındaki kıyıya yerleştiler.',
          gr: 'Οι <c1>Αιολείς</c1> πήγαν βόρεια: εγκαταστάθηκαν στη <c2>Λέσβο</c2> και στην ακτή απέναντι από το νησί.',
        },
        {
          tr: '<c1>İyonlar</c1> orta kıyıya yerleşti. <c2>Milet</c2>, <c3>Efes</c3> ve <c4>Foça</c4> onların ünlü şehirleridir.',
          gr: 'Οι <c1>Ίωνες</c1> εγκαταστάθηκαν στη μέση. Η <c2>Μίλητος</c2>, η <c3>Έφεσος</c3> και η <c4>Φώκαια</c4> είναι ξακουστές πόλεις τους.',
        },
        {
          tr: '<c1>Dorlar</c1> güneye indi. <c2>Rodos</c2>, <c3>İstanköy</c3> ve <c4>Halikarnas</c4> (bugünkü Bodrum) Dor şehirleri oldu.',
          gr: 'Οι <c1>Δωριείς</c1> πήγαν νότια. Η <c2>Ρόδος</c2>, η <c3>Κως</c3> και η <c4>Αλικαρνασσός</c4> (το σημερινό Μπόντρουμ) έγιναν δωρικές πόλεις.',
        },
        {
          tr: 'Koloniler <c1>ticaretle</c1> zenginleşti: şarap, zeytinyağı ve kumaş <c2>limandan limana</c2> yolculuk ederdi.',
          gr: 'Οι αποικίες πλούτισαν με το <c1>εμπόριο</c1>: κρασί, λάδι και υφάσματα ταξίδευαν από <c2>λιμάνι σε λιμάνι</c2>.',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Koloni',
      gr: 'η αποικία',
      pron: 'i apikía',
      desc_tr: 'Yurdundan ayrılan insanların uzakta kurduğu yeni şehir.',
      desc_gr: 'Η νέα πόλη που ιδρύουν μακριά όσοι έφυγαν από την πατρίδα τους.',
    },
    {
      tr: 'Metropolis (ana şehir)',
      gr: 'η μητρόπολη',
      pron: 'i mitrópoli',
      desc_tr: 'Koloniyi kuranların yola çıktığı şehir: “anne şehir”.',
      desc_gr: 'Η πόλη απ’ όπου ξεκίνησαν οι άποικοι: η «μητέρα πόλη».',
    },
    {
      tr: 'Gemi',
      gr: 'το πλοίο',
      pron: 'to plío',
      desc_tr: 'Kolonicileri denizin öbür yakasına taşıyan araç.',
      desc_gr: 'Αυτό που πήγαινε τους αποίκους στην άλλη άκρη της θάλασσας.',
    },
    {
      tr: 'Ticaret',
      gr: 'το εμπόριο',
      pron: 'to embório',
      desc_tr: 'Eşya alıp satmak ya da değiş tokuş etmek.',
      desc_gr: 'Όταν αγοράζουμε, πουλάμε ή ανταλλάσσουμε πράγματα.',
    },
  ],
}
