import { html, type TemplateResult } from 'lit';
import { attributeMarkup } from '../component-utils/markup';

/** A line drawing on the grid that all glyphs share. */
export const line = (paths: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20" fill="none" stroke="currentColor" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round">${paths}</svg>`;

export const CheckmarkGlyph = line('<path d="M4 10.5 8 14.5 16 5.5"/>');
export const IconInprogress = line('<circle cx="10" cy="10" r="7.5"/><path d="M10 5.5V10l3 2"/>');
export const CrossGlyph = line('<path d="m5 5 10 10M15 5 5 15"/>');
export const SearchGlyph = line('<circle cx="9" cy="9" r="5.5"/><path d="m13 13 4 4"/>');
export const CalendarGlyph = line('<rect x="3" y="4.5" width="14" height="12.5" rx="2"/><path d="M3 8.5h14M7 2.5v4M13 2.5v4"/>');
export const DotGlyph =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 14 14" fill="currentColor"><circle cx="7" cy="7" r="4"/></svg>';
export const ArrowDown =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20" fill="currentColor"><path d="M5.5 7.5h9L10 13z"/></svg>';
export const ArrowRight =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20" fill="currentColor"><path d="M7.5 5.5v9L13 10z"/></svg>';

const templates = new Map<string, TemplateResult>();

/** Draws one of our own glyphs inside an element; it says nothing to a screen reader unless it is given a label. */
export function glyph(drawing: string, attributes: Record<string, string> = {}): TemplateResult {
  const spoken: Record<string, string> = 'aria-label' in attributes ? { role: 'img' } : { 'aria-hidden': 'true' };
  const markup = attributeMarkup(drawing, { part: 'svg', 'zrt-glyph': '', ...spoken, ...attributes });
  let template = templates.get(markup);
  if (!template) {
    // A template of its own, so that it is parsed once however many elements draw it.
    template = html(Object.assign([markup], { raw: [markup] }));
    templates.set(markup, template);
  }
  return template;
}
