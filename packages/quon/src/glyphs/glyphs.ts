import { DotGlyph, lineDrawing } from '@vandrel/zarnet/glyphs';

export { CheckedGlyph, ErrorIcon, InformationIcon, WarningIcon } from '@vandrel/zarnet/glyphs';

export const NotificationIcon = lineDrawing(
  '<path d="M5 3h7.5L16 6.5V16a1 1 0 0 1-1 1H5a1 1 0 0 1-1-1V4a1 1 0 0 1 1-1zM12.5 3v3.5H16M7 10h6M7 13h4"/>',
);
export const NewGlyph = lineDrawing(
  '<path d="m10 3 1.9 5.1L17 10l-5.1 1.9L10 17l-1.9-5.1L3 10l5.1-1.9z"/>',
);
export const MoneyGlyph = lineDrawing(
  '<circle cx="10" cy="10" r="7.5"/><path d="M12.25 7.25H9a1.4 1.4 0 0 0 0 2.75h2a1.4 1.4 0 0 1 0 2.75H7.75M10 5.75v8.5"/>',
);
export const HeartGlyph = lineDrawing(
  '<path d="M10 16.5 4 10.4A3.8 3.8 0 0 1 10 5.7a3.8 3.8 0 0 1 6 4.7z"/>',
);

const small = (paths: string) => lineDrawing(paths, 14);
const smallRing = '<circle cx="7" cy="7" r="5.5"/>';
export const IconDanger = small(`${smallRing}<path d="m3.1 3.1 7.8 7.8"/>`);
export const IconAffirmative = small(`${smallRing}<path d="M4.75 7.25 6.4 8.9l2.9-3.4"/>`);
export const IconWarning = small('<path d="M7 1.75 12.75 12H1.25zM7 5.5v2.75M7 10v0"/>');
export const IconDot = DotGlyph;
export const TimeoutGlyph = small(`${smallRing}<path d="M7 4v3l2 1.25"/>`);
export const InfoGlyph = lineDrawing(
  '<path d="M2.5 1.5h11a1 1 0 0 1 1 1v6a1 1 0 0 1-1 1H7.5l-3 2.75V9.5h-2a1 1 0 0 1-1-1v-6a1 1 0 0 1 1-1zM4.75 4.25h6.5M4.75 6.75h4"/>',
  16,
  14,
);
