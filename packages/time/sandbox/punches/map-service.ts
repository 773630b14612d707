export const mapServiceKey = 'sample-map-key';

/**
 * This function runs in the page instead of the external map service's script. It draws a town of
 * square blocks around the markers.
 */
function playMapService(knownKey: string) {
  type Position = { lat: number; lng: number };
  const { searchParams } = new URL((document.currentScript as HTMLScriptElement).src);
  const page = window as unknown as Record<string, any>;
  const turn = 256;
  /** Converts a position to fractions of the world map. */
  const flat = ({ lat, lng }: Position) => {
    const sine = Math.sin((lat * Math.PI) / 180);
    return { x: (lng + 180) / 360, y: 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI) };
  };

  class LatLngBounds {
    readonly positions: Position[] = [];
    extend(position: Position) {
      this.positions.push(position);
      return this;
    }
  }

  class Town {
    private middle = { x: 0.5, y: 0.5 };
    private zoom: number | undefined;
    private readonly listeners: (() => void)[] = [];
    readonly marks = new Set<Marker>();
    readonly ways: Position[][] = [];

    constructor(
      private readonly element: HTMLElement,
      private readonly options: { maxZoom: number },
    ) {
      element.style.position = 'relative';
    }
    getZoom() {
      return this.zoom;
    }
    addListener(_event: 'idle', listener: () => void) {
      this.listeners.push(listener);
    }
    fitBounds({ positions }: LatLngBounds, padding = 0) {
      const points = positions.map(flat);
      const left = Math.min(...points.map(({ x }) => x));
      const right = Math.max(...points.map(({ x }) => x));
      const top = Math.min(...points.map(({ y }) => y));
      const bottom = Math.max(...points.map(({ y }) => y));
      this.middle = { x: (left + right) / 2, y: (top + bottom) / 2 };
      const { clientWidth, clientHeight } = this.element;
      const fits = Math.min(
        (clientWidth - 2 * padding) / (right - left),
        (clientHeight - 2 * padding) / (bottom - top),
      );
      this.zoom = Math.min(this.options.maxZoom, Math.floor(Math.log2(fits / turn)));
      this.draw();
      setTimeout(() => this.listeners.forEach((tell) => void tell()));
    }
    draw() {
      const { element, zoom = 0, middle } = this;
      const { clientWidth: width, clientHeight: height } = element;
      const scale = turn * 2 ** zoom;
      const place = (position: Position) => {
        const { x, y } = flat(position);
        return { x: width / 2 + (x - middle.x) * scale, y: height / 2 + (y - middle.y) * scale };
      };
      const svg = (name: string, attributes: Record<string, string | number>) => {
        const one = document.createElementNS('http://www.w3.org/2000/svg', name);
        for (const [key, value] of Object.entries(attributes)) one.setAttribute(key, `${value}`);
        return one;
      };
      const picture = svg('svg', {
        width,
        height,
        'aria-hidden': 'true',
        style: 'position: absolute; background: #e8eee4',
      });
      const block = 64;
      const first = (length: number, at: number) => ((length / 2 - at * scale) % block) - block;
      for (let x = first(width, middle.x); x < width; x += block)
        picture.append(
          svg('path', { d: `M ${x} 0 V ${height}`, stroke: '#fff', 'stroke-width': 6 }),
        );
      for (let y = first(height, middle.y); y < height; y += block)
        picture.append(
          svg('path', { d: `M 0 ${y} H ${width}`, stroke: '#fff', 'stroke-width': 6 }),
        );
      for (const way of this.ways) {
        const points = way.map(place).map(({ x, y }) => `${x},${y}`);
        picture.append(
          svg('polyline', {
            points: points.join(' '),
            fill: 'none',
            stroke: '#1a56b0',
            'stroke-width': 3,
          }),
        );
      }
      const buttons = [...this.marks].map(({ options, onClick }) => {
        const button = document.createElement('button');
        const { x, y } = place(options.position);
        const style = `position: absolute; left: ${x - 14}px; top: ${y - 14}px; width: 28px; height: 28px; border-radius: 14px; padding: 0; white-space: nowrap`;
        button.type = 'button';
        button.setAttribute(
          'style',
          `${style}; border: 2px solid #fff; background: #b3261e; color: #fff; font: bold 12px sans-serif`,
        );
        button.title = options.title;
        button.setAttribute('aria-label', [options.label, options.title].filter(Boolean).join(' '));
        button.textContent = options.label ?? '';
        button.onclick = () => onClick?.();
        return button;
      });
      element.replaceChildren(picture, ...buttons);
    }
  }

  class Marker {
    onClick: (() => void) | undefined;
    constructor(
      readonly options: { map: Town; position: Position; title: string; label?: string },
    ) {
      options.map.marks.add(this);
      options.map.draw();
    }
    setMap(_none: null) {
      this.options.map.marks.delete(this);
      this.options.map.draw();
    }
    addListener(_event: 'click', listener: () => void) {
      this.onClick = listener;
    }
  }

  class Polyline {
    constructor({ map, path }: { map: Town; path: Position[] }) {
      map.ways.push(path);
    }
  }

  page['google'] = { maps: { Map: Town, LatLngBounds, Marker, Polyline } };
  page[searchParams.get('callback')!]();
  if (searchParams.get('key') !== knownKey) page['gm_authFailure']?.();
}

export const mapServiceScript = () =>
  new Response(`(${playMapService})('${mapServiceKey}');`, {
    headers: { 'content-type': 'text/javascript; charset=utf-8' },
  });
