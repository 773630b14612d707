import { useText } from '@vandrel/framework/locale';
import { useEffect, useRef } from 'react';
import type { PlacesMapProps } from './drawn-map';
import type { LatLng, MapMarker, MapService, StreetMap } from './map-service';
import { groupNearbySpots, type Spot } from './projection';
import type { Key } from './texts/en';

/** In pixels. Markers that would be closer are combined. */
const markerDistance = 40;
const maxZoom = 18;
/** Metres per pixel at the equator, at the zoom level where the whole earth is 256 pixels wide. */
const metresOfPixel = 40_075_017 / 256;

const positionOf = ({ latitude: lat, longitude: lng }: Spot): LatLng => ({ lat, lng });

/**
 * Uses one map object for as long as the map is visible, because the map service counts each new
 * one.
 */
class Streets {
  private readonly map: StreetMap;
  private places: PlacesMapProps<Spot> | undefined;
  private markers: readonly MapMarker[] = [];
  private zoom: number | undefined;

  constructor(
    element: HTMLElement,
    private readonly maps: MapService,
  ) {
    this.map = new maps.Map(element, {
      maxZoom,
      mapTypeControl: false,
      streetViewControl: false,
    });
    // Zooming in splits combined markers.
    this.map.addListener('idle', () => {
      if (this.map.getZoom() !== this.zoom) this.drawMarkers();
    });
  }

  show(places: PlacesMapProps<Spot>) {
    const { maps, map } = this;
    const { isRoute, spots } = places;
    if (isRoute && !this.places)
      new maps.Polyline({ map, path: spots.map(positionOf), strokeWeight: 3 });
    this.places = places;
    this.moveTo(spots);
    this.drawMarkers();
  }

  private moveTo(spots: readonly Spot[]) {
    const bounds = new this.maps.LatLngBounds();
    for (const spot of spots) bounds.extend(positionOf(spot));
    this.map.fitBounds(bounds, markerDistance);
  }

  private drawMarkers() {
    const { maps, map, places } = this;
    this.zoom = map.getZoom();
    if (!places || this.zoom === undefined) return;
    const { spots, nameOf, isRoute } = places;
    for (const marker of this.markers) marker.setMap(null);
    const latitude = (spots[0]!.latitude * Math.PI) / 180;
    const metresPerPixel = (metresOfPixel / 2 ** this.zoom) * Math.cos(latitude);
    const groups = groupNearbySpots(spots, metresPerPixel * markerDistance);
    this.markers = groups.map((group) => {
      const first = group[0]!;
      const countLabel = group.length > 1 ? `${group.length}` : undefined;
      const marker = new maps.Marker({
        map,
        position: positionOf(first),
        title: nameOf(group),
        label: isRoute ? `${spots.indexOf(first) + 1}` : countLabel,
      });
      if (group.length > 1) marker.addListener('click', () => this.moveTo(group));
      return marker;
    });
  }
}

export function StreetsMap({ maps, places }: { maps: MapService; places: PlacesMapProps<Spot> }) {
  const text = useText<Key>();
  const element = useRef<HTMLDivElement>(null);
  const streets = useRef<Streets>(undefined);
  const { id, spots } = places;
  // The other props depend on the spots, so they needn't be listed here.
  useEffect(() => {
    streets.current ??= new Streets(element.current!, maps);
    streets.current.show(places);
  }, [maps, spots]);
  return (
    <section aria-label={text('vandrel.app.time.card.places.map')}>
      <div ref={element} id={id} className="places-streets" />
    </section>
  );
}
