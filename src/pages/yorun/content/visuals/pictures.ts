type Caption = [book: 'textbook' | 'workbook', page: number, tr: string, gr: string]

/** The child's books are where these scenes stand; the pictures are ours. */
export const pictures = {
  'ch4_capital_writing.jpg': ['textbook', 14, 'Taşa kazınmış büyük harfler', 'Κεφαλαία γράμματα χαραγμένα σε πέτρα'],
  'ch4_dipylon_alphabet.jpg': [
    'textbook',
    15,
    'Üstünde yazı olan Dipylon testisi',
    'Η οινοχόη του Διπύλου με την επιγραφή',
  ],
  'ch4_bronze_horse.jpg': ['textbook', 15, 'İnce bacaklı küçük bronz at', 'Μικρό μπρούντζινο άλογο με λεπτά πόδια'],
  'wb_geometric_skyphos.jpg': ['workbook', 8, 'Daireler ve üçgenlerle süslü kâse', 'Σκύφος με κύκλους και τρίγωνα'],
  'ch4_geometric_amphora.jpg': ['textbook', 16, 'Menderes kuşaklı büyük amfora', 'Μεγάλος αμφορέας με μαιάνδρους'],
  'wb_homer_diagram.jpg': ['workbook', 7, 'İki destan: savaş ve eve dönüş', 'Δύο έπη: ο πόλεμος και η επιστροφή'],
  'ch3_homer_bust.jpg': ['textbook', 13, 'Şair Homeros’un büstü', 'Προτομή του ποιητή Ομήρου'],
  'ch3_athena_statue.jpg': [
    'textbook',
    12,
    'Miğferi, mızrağı ve baykuşuyla Athena',
    'Η Αθηνά με περικεφαλαία, δόρυ και κουκουβάγια',
  ],
  'ch3_apollo_lyre.jpg': ['textbook', 11, 'Apollon lir çalıyor', 'Ο Απόλλωνας παίζει λύρα'],
  'wb_olympian_gods_vase.jpg': ['workbook', 9, 'Bir kapta Olimpos tanrıları', 'Οι θεοί του Ολύμπου σε ένα αγγείο'],
  'wb_numbered_colonies.jpg': ['workbook', 6, 'Numaralı koloni haritası', 'Χάρτης με αριθμημένες αποικίες'],
  'ch2_colony_ship.jpg': ['textbook', 10, 'Yeni kıyılara giden gemi', 'Πλοίο που ταξιδεύει σε νέες ακτές'],
  'ch2_colonies_map.jpg': ['textbook', 9, 'Ege’yi geçen üç yol', 'Τρεις δρόμοι μέσα από το Αιγαίο'],
  'wb_doris_crossword.jpg': ['workbook', 5, 'Doris bölgesi bulmacası', 'Το σταυρόλεξο της Δωρίδας'],
  'ch1_evrotas_valley.jpg': ['textbook', 6, 'Evrotas ırmağının vadisi', 'Η κοιλάδα του Ευρώτα'],
  'ch1_dorian_map.jpg': ['textbook', 7, 'Dorların göç yolu', 'Ο δρόμος των Δωριέων'],
} satisfies Record<string, Caption>

export type PictureFile = keyof typeof pictures

const books = {
  textbook: ['Ders Kitabı', 'Βιβλίο'],
  workbook: ['Çalışma Kitabı', 'Τετράδιο Εργασιών'],
} as const

export function captionsOf(file: PictureFile) {
  const [book, page, tr, gr] = pictures[file] as Caption
  const [title_tr, title_gr] = books[book]
  return { bookTitleTr: `${title_tr} S. ${page}: ${tr}`, bookTitleGr: `${title_gr} Σελ. ${page}: ${gr}` }
}
