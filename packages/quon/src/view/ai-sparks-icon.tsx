/*
 * Draws a small decorative SVG of two four-pointed stars, filled with a gradient that belongs to
 * this one instance.
 */
import { type SVGProps, useId } from 'react';

export function AiSparksIconSm(attributes: SVGProps<SVGSVGElement>) {
  // A unique id, because the page can contain several of these icons.
  const gradient = `AiSparksIconSm_${useId()}`;
  // The caller's attributes come last and win over the defaults: a width of 16 replaces 20, and
  // the viewBox scales the drawing to fit.
  return (
    <svg
      xmlns="http://www.w3.org/2000/svg"
      width="20"
      height="20"
      viewBox="0 0 20 20"
      aria-hidden="true"
      {...attributes}
    >
      <defs>
        <linearGradient id={gradient} x1="2" y1="2" x2="18" y2="18" gradientUnits="userSpaceOnUse">
          <stop stopColor="#9747FF" />
          <stop offset="1" stopColor="#0A8487" />
        </linearGradient>
      </defs>
      <path
        fill={`url(#${gradient})`}
        d="M8 4.5l1.9 4.6 4.6 1.9-4.6 1.9L8 17.5l-1.9-4.6L1.5 11l4.6-1.9zM15.5 1.5l.95 2.55L19 5l-2.55.95L15.5 8.5l-.95-2.55L12 5l2.55-.95z"
      />
    </svg>
  );
}
