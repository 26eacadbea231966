import {
  type FitBoundsOptions,
  type LatLngTuple,
  layerGroup,
  map as createMap,
  polyline,
  type PolylineOptions,
  type TileLayer,
  tileLayer,
} from 'leaflet'
import 'leaflet/dist/leaflet.css'
import './mapView.css'
import { tileServer } from '@/config/deviceMap'

const CENTRE: LatLngTuple = [38.5, 23.5]
const ZOOM = 6
const FARTHEST = 16
const canvas = (layer: string) => `${tileServer}/ArcGIS/rest/services/Canvas/${layer}/MapServer/tile/{z}/{y}/{x}`

/** A dark map with markers and one line. */
export function createMapView(area: HTMLElement) {
  // One finger scrolls the page, two move the map; a wheel scrolls the page, too.
  const isTouched = matchMedia('(pointer: coarse)').matches
  const map = createMap(area, { attributionControl: false, dragging: !isTouched, scrollWheelZoom: false })
  map.setView(CENTRE, ZOOM)
  const attribution = 'Esri, HERE, DeLorme, MapmyIndia'
  if (tileServer) {
    const ground = tileLayer(canvas('World_Dark_Gray_Base'), { maxZoom: FARTHEST, attribution })
    tellOfMissing(ground, area)
    ground.addTo(map)
    tileLayer(canvas('World_Dark_Gray_Reference'), { maxZoom: FARTHEST, pane: 'overlayPane' }).addTo(map)
  }
  const markers = layerGroup().addTo(map)
  const line = layerGroup().addTo(map)

  const watcher = new ResizeObserver(() => map.invalidateSize({ pan: false }))
  watcher.observe(area)

  return {
    map,
    markers,
    /** What stands above a place needs room, too. */
    fit(places: LatLngTuple[], margin: number, maxZoom: number, above = 0) {
      const corners = { paddingTopLeft: [margin, margin + above], paddingBottomRight: [margin, margin] } as const
      // At once: how the markers stand above each other is reckoned in the view that comes of it.
      if (places.length) map.fitBounds(places, { ...corners, maxZoom, animate: false } as FitBoundsOptions)
      else map.setView(CENTRE, ZOOM)
    },
    /** One line at a time, and none through fewer than two places. */
    drawLine(places: LatLngTuple[], look: PolylineOptions) {
      line.clearLayers()
      if (places.length > 1) polyline(places, look).addTo(line)
    },
    remove() {
      watcher.disconnect()
      map.remove()
    },
  }
}

/** Where not a single picture comes, the places stand on plain ground, and somebody wonders why. */
function tellOfMissing(ground: TileLayer, area: HTMLElement) {
  const note = element('p', 'map-note', 'Harita görüntüleri gelmedi')
  ground.once('tileerror', () => area.append(note))
  ground.once('tileload', () => {
    ground.off('tileerror')
    note.remove()
  })
}

/** An element with words in it: whatever a device calls itself stays text. */
export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  className: string,
  ...content: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const made = document.createElement(tag)
  made.className = className
  made.append(...content)
  return made
}

export const facts = (title: string, rows: [name: string, value: string][]) =>
  element(
    'div',
    'map-facts',
    element('strong', '', title),
    ...rows.map(([name, value]) => element('p', '', element('span', '', `${name} `), value)),
  )

export const timeText = (seconds?: number) =>
  seconds ? new Date(seconds * 1000).toLocaleString('tr-TR') : 'Bilinmiyor'
