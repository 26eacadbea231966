import { h, type FunctionalComponent, type SVGAttributes } from 'vue'

interface Drawing {
  node: [tag: string, attributes: Record<string, string>][]
}

/**
 * Draws the icons of `@lucide/vue` in place of its own maker, which knows many ways to change them: a part of the first
 * script that nobody uses. The build puts this one there.
 */
export default function createIcon({ node }: Drawing): FunctionalComponent<SVGAttributes> {
  return (attributes) =>
    h(
      'svg',
      {
        width: 24,
        height: 24,
        viewBox: '0 0 24 24',
        fill: 'none',
        stroke: 'currentColor',
        'stroke-width': 2,
        'stroke-linecap': 'round',
        'stroke-linejoin': 'round',
        'aria-hidden': attributes['aria-label'] ? undefined : 'true',
        ...attributes,
      },
      node.map(([tag, part]) => h(tag, part)),
    )
}
