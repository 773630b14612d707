import { DotGlyph } from '@vandrel/zarnet/glyphs';

const line = (width: number, height: number, paths: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" fill="none" stroke="currentColor" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round">${paths}</svg>`;

const large = (paths: string) => line(20, 20, paths);
const ring = '<circle cx="10" cy="10" r="7.5"/>';
export const CheckedGlyph = large(`${ring}<path d="m6.75 10.25 2.25 2.25 4.25-4.75"/>`);
export const ErrorIcon = large(`${ring}<path d="m4.7 4.7 10.6 10.6"/>`);
export const InformationIcon = large(
  '<path d="M4 4h12a1 1 0 0 1 1 1v8a1 1 0 0 1-1 1H9l-3.5 3v-3H4a1 1 0 0 1-1-1V5a1 1 0 0 1 1-1zM6.5 7.5h7M6.5 10.5h4"/>',
);
export const WarningIcon = large('<path d="M10 3 17.75 16.5H2.25zM10 8.25v3.5M10 14v0"/>');
export const NotificationIcon = large(
  '<path d="M5 3h7.5L16 6.5V16a1 1 0 0 1-1 1H5a1 1 0 0 1-1-1V4a1 1 0 0 1 1-1zM12.5 3v3.5H16M7 10h6M7 13h4"/>',
);
export const NewGlyph = large('<path d="m10 3 1.9 5.1L17 10l-5.1 1.9L10 17l-1.9-5.1L3 10l5.1-1.9z"/>');
export const MoneyGlyph = large(`${ring}<path d="M12.25 7.25H9a1.4 1.4 0 0 0 0 2.75h2a1.4 1.4 0 0 1 0 2.75H7.75M10 5.75v8.5"/>`);
export const HeartGlyph = large('<path d="M10 16.5 4 10.4A3.8 3.8 0 0 1 10 5.7a3.8 3.8 0 0 1 6 4.7z"/>');

const small = (paths: string) => line(14, 14, paths);
const smallRing = '<circle cx="7" cy="7" r="5.5"/>';
export const IconDanger = small(`${smallRing}<path d="m3.1 3.1 7.8 7.8"/>`);
export const IconAffirmative = small(`${smallRing}<path d="M4.75 7.25 6.4 8.9l2.9-3.4"/>`);
export const IconWarning = small('<path d="M7 1.75 12.75 12H1.25zM7 5.5v2.75M7 10v0"/>');
export const IconDot = DotGlyph;
export const TimeoutGlyph = small(`${smallRing}<path d="M7 4v3l2 1.25"/>`);
export const InfoGlyph = line(
  16,
  14,
  '<path d="M2.5 1.5h11a1 1 0 0 1 1 1v6a1 1 0 0 1-1 1H7.5l-3 2.75V9.5h-2a1 1 0 0 1-1-1v-6a1 1 0 0 1 1-1zM4.75 4.25h6.5M4.75 6.75h4"/>',
);
