import { html, type TemplateResult } from 'lit';
import { attributeMarkup } from '../component-utils/attributes';

/** Returns a line drawing as SVG, usually with the size that all icons share. */
export const lineDrawing = (paths: string, width = 20, height = width) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" fill="none" stroke="currentColor" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round">${paths}</svg>`;
const solid = (shape: string, size = 20) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}" fill="currentColor">${shape}</svg>`;

const ring = '<circle cx="10" cy="10" r="7.5"/>';
export const CheckmarkGlyph = lineDrawing('<path d="M4 10.5 8 14.5 16 5.5"/>');
export const CrossGlyph = lineDrawing('<path d="m5 5 10 10M15 5 5 15"/>');
export const SearchGlyph = lineDrawing('<circle cx="9" cy="9" r="5.5"/><path d="m13 13 4 4"/>');
export const CalendarGlyph = lineDrawing(
  '<rect x="3" y="4.5" width="14" height="12.5" rx="2"/><path d="M3 8.5h14M7 2.5v4M13 2.5v4"/>',
);
export const DotGlyph = solid('<circle cx="7" cy="7" r="4"/>', 14);
export const ArrowDown = solid('<path d="M5.5 7.5h9L10 13z"/>');
export const ArrowRight = solid('<path d="M7.5 5.5v9L13 10z"/>');

export const IconInprogress = lineDrawing(`${ring}<path d="M10 5.5V10l3 2"/>`);
export const CheckedGlyph = lineDrawing(`${ring}<path d="m6.75 10.25 2.25 2.25 4.25-4.75"/>`);
export const ErrorIcon = lineDrawing(`${ring}<path d="m4.7 4.7 10.6 10.6"/>`);
export const WarningIcon = lineDrawing('<path d="M10 3 17.75 16.5H2.25zM10 8.25v3.5M10 14v0"/>');
export const InformationIcon = lineDrawing(
  '<path d="M4 4h12a1 1 0 0 1 1 1v8a1 1 0 0 1-1 1H9l-3.5 3v-3H4a1 1 0 0 1-1-1V5a1 1 0 0 1 1-1zM6.5 7.5h7M6.5 10.5h4"/>',
);

const templates = new Map<string, TemplateResult>();

/** Renders an icon inside an element. Screen readers ignore it unless it has an `aria-label`. */
export function glyph(drawing: string, attributes: Record<string, string> = {}): TemplateResult {
  const spoken: Record<string, string> =
    'aria-label' in attributes ? { role: 'img' } : { 'aria-hidden': 'true' };
  const markup = attributeMarkup(drawing, {
    part: 'svg',
    'zrt-glyph': '',
    ...spoken,
    ...attributes,
  });
  let template = templates.get(markup);
  if (!template) {
    // Creates one template for each icon, so that Lit parses it only once.
    template = html(Object.assign([markup], { raw: [markup] }));
    templates.set(markup, template);
  }
  return template;
}
