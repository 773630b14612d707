/*
 * Draws skeletal bones in several sizes, variants and shapes, most of them through one helper.
 */
import '@vandrel/zarnet/skeletal-bone';
import { html } from 'lit';
import type { Page } from '../page';

/**
 * The arguments go by position, so the circles have to repeat the default variant, medium, to
 * reach the shape.
 */
const bone = (size: string, variant = 'medium', shape = 'rectangle') =>
  html`<zrt-skeletal-bone data-size=${size} data-variant=${variant} data-shape=${shape}></zrt-skeletal-bone>`;

export const page: Page = {
  states: {
    Sizes: () => html`${['xs', 's', 'm', 'l'].map((size) => bone(size))}`,
    Light: () => bone('m', 'light'),
    Circles: () => html`${['s', 'm', 'l'].map((size) => bone(size, 'medium', 'circle'))}`,
    'With its own size': () =>
      html`<zrt-skeletal-bone data-variant="custom" style="width: min(320px, 100%); height: 80px"></zrt-skeletal-bone>`,
  },
};
