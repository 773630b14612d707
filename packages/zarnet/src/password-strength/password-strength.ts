import { sum } from 'es-toolkit';
import { css, html, LitElement, nothing } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { CheckmarkGlyph, DotGlyph, glyph } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';

type NotificationItem = {
  severity: 'error' | 'warning' | 'success';
  caption: string;
  message: string;
};

const more = {
  en: 'Make it longer, or mix letters, digits and signs.',
  es: 'Hágala más larga o combine letras, números y signos.',
};
/** The texts by strength, starting at strength 1. */
const texts: Record<'en' | 'es', { findings: NotificationItem[] }> = {
  en: {
    findings: [
      { severity: 'error', caption: 'Easy to guess.', message: more.en },
      { severity: 'warning', caption: 'Could be stronger.', message: more.en },
      { severity: 'success', caption: 'Strong.', message: '' },
      { severity: 'success', caption: 'Very strong.', message: '' },
    ],
  },
  es: {
    findings: [
      { severity: 'error', caption: 'Fácil de adivinar.', message: more.es },
      { severity: 'warning', caption: 'Podría ser más segura.', message: more.es },
      { severity: 'success', caption: 'Segura.', message: '' },
      { severity: 'success', caption: 'Muy segura.', message: '' },
    ],
  },
};

/** Groups of characters, and the number of characters in each. */
const sets: [RegExp, size: number][] = [
  [/[a-z]/, 26],
  [/[A-Z]/, 26],
  [/[0-9]/, 10],
  [/[ -/:-@[-`{-~]/, 33],
  [/[^ -~]/, 100],
];

/** The highest entropy of each strength, in bits. */
const buckets = [40, 60, 80, Number.POSITIVE_INFINITY];

/**
 * Returns the strength of a password from 1 to 4, or 0 if it is empty. It is based on the number of
 * guesses that are needed to find it.
 */
export function getPasswordStrength(value: string): number {
  const password = value.normalize('NFC');
  if (!password) return 0;
  const characters = sum(sets.map(([set, size]) => (set.test(password) ? size : 0)));
  const entropy = password.length * Math.log2(characters);
  return buckets.findIndex((bound) => entropy <= bound) + 1;
}

/**
 * Tells the user how hard a password is to guess.
 *
 * @csspart error - the text for a weak password. For others, the part is `warning` or `success`
 */
@customElement('zrt-password-strength')
export class ZrtPasswordStrength extends LitElement {
  static override styles = [
    elementStyles,
    css`
      ul {
        margin: 0;
        padding: 0;
        list-style: none;
      }

      li {
        display: flex;
        align-items: center;
        gap: var(--zrt-space-4);
        color: var(--zrt-critical);
        font-size: var(--zrt-font-size-small);
      }

      .warning {
        color: var(--zrt-attention);
      }

      .success {
        color: var(--zrt-affirmative);
      }
    `,
  ];

  @property({ attribute: false }) value = '';

  private readonly texts = new ElementTexts(this, texts);

  protected override render() {
    // An empty password has the strength 0, and no text.
    const finding = this.texts.current.findings[getPasswordStrength(this.value) - 1];
    return html`<ul aria-live="polite">${finding ? findingItem(finding) : nothing}</ul>`;
  }
}

const findingItem = ({ severity, caption, message }: NotificationItem) => html`
  <li class=${severity}>
    ${glyph(severity === 'success' ? CheckmarkGlyph : DotGlyph)}<span part=${severity}>${caption} ${message}</span>
  </li>
`;

declare global {
  interface HTMLElementTagNameMap {
    'zrt-password-strength': ZrtPasswordStrength;
  }
}
