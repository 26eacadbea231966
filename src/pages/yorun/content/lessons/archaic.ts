/*
 * Holds one history chapter as plain data, in Turkish and Greek side by side.
 * buildChapterStoryDeck makes its lesson cards: the summary at place 0, the four facts of the
 * first section at 1 to 4 and the three of the second at 5 to 7, eight in all. Progress remembers
 * a card by its place, so a fact added to the first section would push the first Olympic Games
 * from 5 to 6; behind the last fact it moves nothing. The five words at the end form a row of
 * their own.
 */
import type { CurriculumChapter } from '../records'

/**
 * The question bank refers to this id, and the chapter needs at least one question, one fact and
 * one word. Summary and facts must carry the same marks in both languages and stay within 300
 * characters, marks included. The numbers count anew in each pair: c2 is the colonies in the
 * summary but the army in the first fact. The wording also helps to choose the picture of a card,
 * so a changed fact can show another one, and the content test fails if a picture is then shown
 * nowhere. The section titles carry their numbers as text, so reordering sections means rewriting
 * them.
 */
export const archaic: CurriculumChapter = {
  id: 'hist-arch1',
  code: 'Arkaik 1 • Αρχαϊκά 1',
  unit_tr: 'Arkaik Çağ',
  unit_gr: 'Αρχαϊκά χρόνια',
  title_tr: 'Arkaik Çağ (yeni ünite)',
  title_gr: 'Τα αρχαϊκά χρόνια',
  sources_label: 'Ders Kitabı, 2. ünite • Sınıf notları • Σημειώσεις τάξης',
  summary_tr:
    'M.Ö. 800’den sonra Yunanların şehirleri büyüdü. Her şehir küçük bir <c1>devlet</c1> gibiydi. Gemiler daha uzak kıyılara gitti, yeni <c2>koloniler</c2> kuruldu ve ilk <c3>Olimpiyat Oyunları</c3> yapıldı.',
  summary_gr:
    'Μετά το 800 π.Χ. οι πόλεις των Ελλήνων μεγάλωσαν. Κάθε πόλη ήταν σαν μικρό <c1>κράτος</c1>. Τα πλοία πήγαν σε πιο μακρινές ακτές, ιδρύθηκαν νέες <c2>αποικίες</c2> και έγιναν οι πρώτοι <c3>Ολυμπιακοί Αγώνες</c3>.',
  sections: [
    {
      title_tr: '1. Büyüyen şehirler',
      title_gr: '1. Οι πόλεις μεγαλώνουν',
      bullets: [
        {
          tr: 'Her şehir bir <c1>şehir devletiydi</c1>: kendi yasaları ve kendi <c2>ordusu</c2> vardı. En ünlüleri Atina ile Sparta’ydı.',
          gr: 'Κάθε πόλη ήταν μια <c1>πόλη-κράτος</c1>: είχε δικούς της νόμους και δικό της <c2>στρατό</c2>. Οι πιο ξακουστές ήταν η Αθήνα και η Σπάρτη.',
        },
        {
          tr: 'Şehrin kalbi <c1>agoraydı</c1>. İnsanlar burada <c2>çömlek</c2>, kumaş ve zeytinyağı alır, günün haberlerini konuşurdu.',
          gr: 'Η καρδιά της πόλης ήταν η <c1>αγορά</c1>. Εκεί οι άνθρωποι αγόραζαν <c2>αγγεία</c2>, υφάσματα και λάδι και συζητούσαν τα νέα της ημέρας.',
        },
        {
          tr: 'Gemiler bu kez daha uzağa gitti: <c1>Karadeniz</c1>, <c2>Sicilya</c2> ve Güney İtalya kıyılarında yeni <c3>koloniler</c3> kuruldu.',
          gr: 'Τα πλοία πήγαν αυτή τη φορά πιο μακριά: στον <c1>Εύξεινο Πόντο</c1>, στη <c2>Σικελία</c2> και στη Νότια Ιταλία ιδρύθηκαν νέες <c3>αποικίες</c3>.',
        },
        {
          tr: 'Anadolu’da yaşayan <c1>Lidyalılar</c1> ilk <c2>madeni parayı</c2> bastı. Artık ticaret yapmak çok daha kolaydı.',
          gr: 'Οι <c1>Λυδοί</c1>, που ζούσαν στη Μικρά Ασία, έκοψαν το πρώτο <c2>νόμισμα</c2>. Τώρα πια το εμπόριο ήταν πολύ πιο εύκολο.',
        },
      ],
    },
    {
      title_tr: '2. Hep birlikte',
      title_gr: '2. Όλοι μαζί',
      bullets: [
        {
          tr: 'M.Ö. <c1>776</c1> yılında ilk <c2>Olimpiyat Oyunları</c2> yapıldı. Oyunlar dört yılda bir, <c3>Zeus</c3> onuruna düzenlenirdi.',
          gr: 'Το <c1>776</c1> π.Χ. έγιναν οι πρώτοι <c2>Ολυμπιακοί Αγώνες</c2>. Γίνονταν κάθε τέσσερα χρόνια προς τιμήν του <c3>Δία</c3>.',
        },
        {
          tr: 'Alfabe sayesinde <c1>yasalar</c1> taşa <c2>yazıldı</c2>. Böylece herkes onları okuyabildi ve kimse gizlice değiştiremedi.',
          gr: 'Χάρη στο αλφάβητο οι <c1>νόμοι</c1> <c2>γράφτηκαν</c2> πάνω σε πέτρα. Έτσι όλοι μπορούσαν να τους διαβάσουν και κανείς δεν τους άλλαζε κρυφά.',
        },
        {
          tr: 'Vazolarda artık yalnız şekiller yoktu: ustalar <c1>siyah</c1> boyayla <c2>kahramanların</c2> öykülerini çizerdi.',
          gr: 'Στα αγγεία δεν υπήρχαν πια μόνο σχήματα: οι τεχνίτες ζωγράφιζαν με <c1>μαύρο</c1> χρώμα ιστορίες <c2>ηρώων</c2>.',
        },
      ],
    },
  ],
  vocab: [
    {
      tr: 'Şehir devleti',
      gr: 'η πόλη-κράτος',
      pron: 'i póli-krátos',
      desc_tr: 'Kendi yasaları ve ordusu olan şehir; Sparta gibi.',
      desc_gr: 'Πόλη με δικούς της νόμους και δικό της στρατό, όπως η Σπάρτη.',
    },
    {
      tr: 'Agora (pazar meydanı)',
      gr: 'η αγορά',
      pron: 'i aghorá',
      desc_tr: 'Çömlek, kumaş ve yiyecek satılan, herkesin buluştuğu meydan.',
      desc_gr: 'Η πλατεία όπου πουλούσαν αγγεία, υφάσματα και τρόφιμα και συναντιούνταν όλοι.',
    },
    {
      tr: 'Yasa',
      gr: 'ο νόμος',
      pron: 'o nómos',
      desc_tr: 'Şehirde herkesin uyduğu kural. Alfabe bulununca taşa yazıldı.',
      desc_gr: 'Ο κανόνας που ακολουθούν όλοι στην πόλη. Με το αλφάβητο γράφτηκε σε πέτρα.',
    },
    {
      tr: 'Madeni para',
      gr: 'το νόμισμα',
      pron: 'to nómisma',
      desc_tr: 'Anadolu’da doğan, ticareti kolaylaştıran küçük, yuvarlak metal.',
      desc_gr: 'Μικρό στρογγυλό μέταλλο από τη Μικρά Ασία, που έκανε εύκολο το εμπόριο.',
    },
    {
      tr: 'Olimpiyat Oyunları',
      gr: 'οι Ολυμπιακοί Αγώνες',
      pron: 'i Olimbiakí Aghónes',
      desc_tr: 'Zeus onuruna dört yılda bir yapılan büyük spor yarışmaları.',
      desc_gr: 'Μεγάλοι αθλητικοί αγώνες κάθε τέσσερα χρόνια προς τιμήν του Δία.',
    },
  ],
}
