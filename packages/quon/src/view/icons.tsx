import type { ReactNode, SVGProps } from 'react';

/**
 * Creates an icon in the colour of the surrounding text. Attributes of the caller replace the
 * default ones.
 */
const icon = (drawing: ReactNode) => (attributes: SVGProps<SVGSVGElement>) => (
  <svg
    xmlns="http://www.w3.org/2000/svg"
    width="20"
    height="20"
    viewBox="0 0 20 20"
    fill="none"
    stroke="currentColor"
    strokeWidth="1.5"
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden="true"
    {...attributes}
  >
    {drawing}
  </svg>
);

export const SvgExclamationTriangle = icon(
  <>
    <path d="M8.7 3.25 2.2 14.5a1.5 1.5 0 0 0 1.3 2.25h13a1.5 1.5 0 0 0 1.3-2.25L11.3 3.25a1.5 1.5 0 0 0-2.6 0z" />
    <path d="M10 7.5v4M10 14v.01" />
  </>,
);

export const SvgRepeat = icon(
  <>
    <path d="M16.9 8.1A7.25 7.25 0 1 0 17.25 10M17.25 3.75v4.5h-4.5" />
    <path d="M10 6.5V10l2.25 1.5" />
  </>,
);

export const SvgLineLeft = icon(<path d="M12.5 4.5 7 10l5.5 5.5" />);
