import type { Component } from 'vue'
import type { FigureName } from '../content/visuals/topics'
import AlphabetFigure from './AlphabetFigure.vue'
import ColoniesFigure from './ColoniesFigure.vue'
import EpicsFigure from './EpicsFigure.vue'
import GeometryFigure from './GeometryFigure.vue'
import GodsFigure from './GodsFigure.vue'
import MigrationFigure from './MigrationFigure.vue'

export const figures: Record<FigureName, { accent: string; drawing: Component }> = {
  alphabet: { accent: '#38bdf8', drawing: AlphabetFigure },
  geometry: { accent: '#fbbf24', drawing: GeometryFigure },
  epics: { accent: '#a78bfa', drawing: EpicsFigure },
  gods: { accent: '#34d399', drawing: GodsFigure },
  colonies: { accent: '#38bdf8', drawing: ColoniesFigure },
  migration: { accent: '#fb7185', drawing: MigrationFigure },
}
