/*
 * Draws the glyphs for four statuses as line art, reuses an existing one for work in progress, and
 * offers a dot as the fallback.
 */
import { DotGlyph, IconInprogress, line } from '../glyphs/glyphs';

export const statusGlyphs = {
  success: line('<circle cx="10" cy="10" r="7.5"/><path d="m6.5 10.5 2.5 2.5 4.5-5.5"/>'),
  warning: line('<path d="M10 3 2.5 16.5h15zM10 8v4M10 14.2v.1"/>'),
  issue: line('<circle cx="10" cy="10" r="7.5"/><path d="m4.7 4.7 10.6 10.6"/>'),
  info: line('<path d="M3 4h14v10h-7l-4 3.5V14H3zM6.5 7.5h7M6.5 10.5h5"/>'),
  inprogress: IconInprogress,
};

export const fallbackGlyph = DotGlyph;
