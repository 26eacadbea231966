import type { PictureFile } from './pictures'

export type FigureName = 'alphabet' | 'geometry' | 'epics' | 'gods' | 'colonies' | 'migration'

export interface Topic {
  figure: FigureName
  /** Any of them in a card's text brings the topic up. Empty: the topic of all that no other claims. */
  triggers: string[]
  /** A chapter whose cards belong here without a word. */
  chapterId?: string
  /** The first picture with a word in the text is shown, else the topic's own. */
  variants: [words: string[], picture: PictureFile][]
  picture: PictureFile
}

const words = (...lines: string[]) => lines.join('|').split('|')

/**
 * Stems in lower case, tried in this order. A capital "İ" turns into two signs when it is made small, so "İlyada" is
 * found by what follows its first letter.
 */
export const topics: Topic[] = [
  {
    figure: 'alphabet',
    triggers: ['alfabe', 'αλφάβητ', 'αλφαβήτ', 'fenike', 'φοίνικ', 'sağdan sola', 'sesli harf', 'φωνήεν'],
    variants: [[['büyük harf', 'κεφαλαί', 'boşluk', 'κενό'], 'ch4_capital_writing.jpg']],
    picture: 'ch4_dipylon_alphabet.jpg',
  },
  {
    figure: 'geometry',
    triggers: words(
      'vazo|çömlek|αγγεί|menderes|μαίανδρ|geometrik|γεωμετρικ|amfora|αμφορ|üçgen|τρίγων|heykel|ειδώλι',
      'seramik|κεραμικ',
    ),
    variants: [
      [['at ', 'bronz', 'χάλκιν', 'heykel', 'ειδώλι'], 'ch4_bronze_horse.jpg'],
      [['çalışma kitabı', 'daire', 'κύκλ', 'üçgen'], 'wb_geometric_skyphos.jpg'],
    ],
    picture: 'ch4_geometric_amphora.jpg',
  },
  {
    figure: 'epics',
    triggers: words(
      'homeros|όμηρο|ομήρ|lyada|ιλιάδα|odysseia|οδύσσεια|rapsod|ραψωδ|troya|τροία|thaka|ιθάκη|odysseus',
      'οδυσσέα',
    ),
    variants: [[['lyada', 'ιλιάδα', 'odysseia', 'οδύσσεια', 'thaka', 'odysseus'], 'wb_homer_diagram.jpg']],
    picture: 'ch3_homer_bust.jpg',
  },
  {
    figure: 'gods',
    triggers: words(
      'olimpos|όλυμπο|ολύμπ|tanrı|θεός|θεοί|θεών|zeus|δίας|hera|athena|αθηνά|apollon|απόλλων|poseidon',
      'ποσειδών|hermes|ερμής|artemis|άρτεμη|ambrosia|αμβροσία',
    ),
    variants: [
      [['athena', 'αθηνά', 'miğfer', 'περικεφαλαία', 'bilgelik'], 'ch3_athena_statue.jpg'],
      [['apollon', 'απόλλων', 'müzi', 'μουσικ', 'lir'], 'ch3_apollo_lyre.jpg'],
    ],
    picture: 'wb_olympian_gods_vase.jpg',
  },
  {
    figure: 'colonies',
    triggers: words(
      'koloni|αποικ|yonlar|ίωνες|aiol|αιολείς|anadolu|μικρά ασία|μ. ασία|ege deniz|αιγαί|milet|μίλητο',
      'efes|έφεσο|foça|φώκαια|halikarnas|αλικαρνασσ|metropol|μητρόπολ',
    ),
    chapterId: 'hist-ch2',
    variants: [
      [['milet', 'μίλητο', 'efes', 'έφεσο', 'foça', 'φώκαια', '1.', 'eşleştir'], 'wb_numbered_colonies.jpg'],
      [['gemi', 'πλοί', 'ticaret', 'εμπόρι', 'metropol', 'μητρόπολ'], 'ch2_colony_ship.jpg'],
    ],
    picture: 'ch2_colonies_map.jpg',
  },
  {
    figure: 'migration',
    triggers: [],
    variants: [
      [['bulmaca', 'doris', 'δωρίδα'], 'wb_doris_crossword.jpg'],
      [['sparta', 'σπάρτ', 'evrotas', 'ευρώτα', 'helot', 'είλωτ', 'oligarşi', 'ολιγαρχ'], 'ch1_evrotas_valley.jpg'],
    ],
    picture: 'ch1_dorian_map.jpg',
  },
]
