/*
 * Gives the cropper generated SVG pictures in several proportions, so that no image files are
 * needed. The markup is percent-encoded because a raw # in its colors would end the data URL and
 * start a fragment.
 */
import '@vandrel/zarnet/image-cropper';
import { html } from 'lit';
import type { Page } from '../page';

/** A picture of a bakery's sign, as a company could upload it. */
const picture = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(`
    <svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
      <rect width="100%" height="100%" fill="#e3f1f1"/>
      <g transform="translate(${width / 2} ${height / 2}) scale(${Math.min(width, height) / 400})">
        <circle r="150" fill="#0d6266"/>
        <path d="M-90 30c0-70 40-110 90-110s90 40 90 110z" fill="#e8a317"/>
        <path d="M-45-20l15 30M-5-35l15 40M35-25l12 30" stroke="#fff" stroke-width="10" stroke-linecap="round"/>
      </g>
    </svg>`)}`;

/**
 * The drawing is scaled by the shorter side divided by 400 and centered: 1000 by 500 gives 1.25
 * and a circle with a radius of 187.5, which fits into the height. The 120 by 90 picture is
 * smaller than its crop of 320 by 160 in both directions.
 */
export const page: Page = {
  states: {
    'A wide image': () => html`
      <zrt-image-cropper file=${picture(1000, 500)}><span slot="label">Company logo</span></zrt-image-cropper>
    `,
    'A tall image, a round frame': () => html`
      <zrt-image-cropper file=${picture(400, 800)} zoom="1.4" circle><span slot="label">Your picture</span></zrt-image-cropper>
    `,
    'A small image, cut to a banner': () => html`
      <zrt-image-cropper file=${picture(120, 90)} crop-width="320" crop-height="160"></zrt-image-cropper>
    `,
    Disabled: () =>
      html`<zrt-image-cropper file=${picture(300, 300)} aria-disabled="true"></zrt-image-cropper>`,
    'Without an image': () => html`<zrt-image-cropper></zrt-image-cropper>`,
  },
};
