import type { CSSOptions } from 'vite';
import { narrowQuery, phoneQuery } from '../packages/zarnet/src/widths/widths.ts';

const widths: Record<string, string> = { '(--phone)': phoneQuery, '(--narrow)': narrowQuery };

/** Replaces the named widths in media queries, which browsers don't support yet. */
export const cssOptions: CSSOptions = {
  postcss: {
    plugins: [
      {
        postcssPlugin: 'widths',
        Once(root) {
          root.walkAtRules('media', (rule) => {
            const params = rule.params.replace(/\(--\w+\)/, (name) => widths[name] ?? name);
            const isOwn = params === rule.params && /width|--/.test(params);
            if (isOwn && rule.prev()?.type !== 'comment') {
              throw rule.error(
                `Say above it why this is not one of ${Object.keys(widths).join(' and ')}.`,
              );
            }
            rule.params = params;
          });
        },
      },
    ],
  },
};
