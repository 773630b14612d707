import type { CSSOptions } from 'vite';
import { narrowQuery, phoneQuery } from '../packages/zarnet/src/widths/widths.ts';

const namedWidths: Record<string, string> = {
  '(--phone)': phoneQuery,
  '(--narrow)': narrowQuery,
};

/** Replaces the named widths in media queries, which browsers don't support yet. */
export const cssOptions: CSSOptions = {
  postcss: {
    plugins: [
      {
        postcssPlugin: 'widths',
        Once(root) {
          root.walkAtRules('media', (rule) => {
            const query = rule.params.replace(/\(--\w+\)/, (name) => namedWidths[name] ?? name);
            const hasNamedWidth = query !== rule.params;
            const isOtherWidth = !hasNamedWidth && /width|--/.test(query);
            if (isOtherWidth && rule.prev()?.type !== 'comment') {
              const names = Object.keys(namedWidths).join(' or ');
              throw rule.error(`Use ${names}, or explain the other width in a comment above.`);
            }
            rule.params = query;
          });
        },
      },
    ],
  },
};
