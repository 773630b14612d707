import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { omit, sortBy } from 'es-toolkit';
import type {
  Outlet,
  OutletAnswer,
  OutletName,
  Presentation,
  RecommendedActivity,
} from './records';
import type { Key } from './texts/en';

export type Kind =
  'UNPAID_INVOICE' | 'MISSING_PAY_RATE' | 'BANK_CHANGES' | 'MISSING_SSN' | 'RUN_PAYROLL';

const presentation = (
  kind: Kind,
  type: keyof typeof tags,
  icon: string,
  more?: Partial<Presentation>,
): Presentation => ({
  type,
  content: {
    primary: {
      caption: `recommendations.${kind}.caption` satisfies Key,
      description: `recommendations.${kind}.description` satisfies Key,
    },
  },
  action: {
    primary: { caption: `recommendations.${kind}.action` satisfies Key, icon: { name: icon } },
  },
  ...more,
});

/**
 * Recommendations for which the page has its own texts. For all others, the service sends the
 * presentation.
 */
const ownPresentations = new Map<string, Presentation>([
  ['UNPAID_INVOICE', presentation('UNPAID_INVOICE', 'URGENT', 'document-note', { tag: 'URGENT' })],
  [
    'MISSING_PAY_RATE',
    presentation('MISSING_PAY_RATE', 'URGENT', 'data-money-usdollar', { tag: 'URGENT' }),
  ],
  ['BANK_CHANGES', presentation('BANK_CHANGES', 'OPEN', 'quon-g-app-glyph-company')],
  ['MISSING_SSN', presentation('MISSING_SSN', 'OPEN', 'quon-g-app-glyph-people')],
  [
    'RUN_PAYROLL',
    presentation('RUN_PAYROLL', 'URGENT', 'quon-g-app-glyph-payroll', {
      tag: 'URGENT',
      allowedForInternalAlso: true,
    }),
  ],
]);

/** Staff also see what a company should do, but without a button if only the company can do it. */
function presentationOf({
  activity,
  metadata,
}: Omit<RecommendedActivity, 'metadata'> & Partial<RecommendedActivity>): Presentation | undefined {
  const ownPresentation = ownPresentations.get(activity);
  if (!ownPresentation) return metadata?.presentationcontext;
  return isStaff() && !ownPresentation.allowedForInternalAlso
    ? omit(ownPresentation, ['action'])
    : ownPresentation;
}

/** The tag that is shown before a recommendation's text, by the type of its presentation. */
export const tags = {
  URGENT: { variant: 'warning', text: 'recommendations.urgent' },
  OPEN: { variant: 'informational', text: 'recommendations.recommended' },
} as const satisfies Record<string, { variant: string; text: Key }>;

export const isQuickActionOutlet = (outlet: string) =>
  outlet === ('QuickActions' satisfies OutletName);

/**
 * Returns what each place on the dashboard shows: the most urgent recommendations that have a text
 * and can be opened.
 */
export const selectOutletContents = (
  outlets: readonly OutletAnswer[],
  isOfUse: (activity: RecommendedActivity, outlet: string) => boolean,
): Outlet[] =>
  outlets.flatMap(({ outlet, contents = [] }) => {
    const activities = contents.map((activity) => {
      const presentationcontext = presentationOf(activity);
      return { ...activity, metadata: { ...activity.metadata, presentationcontext } };
    });
    const usableActivities = activities.filter((activity) => isOfUse(activity, outlet));
    const mostShown = isQuickActionOutlet(outlet) ? 4 : 1;
    const shownContents = sortBy(usableActivities, ['order']).slice(0, mostShown);
    return shownContents.length > 0 ? [{ outlet, contents: shownContents }] : [];
  });

/**
 * Returns the key of the text, and its values. If there is a separate text for one employee, it is
 * used when the recommendation is about only one.
 */
export function descriptionOf({
  metadata,
}: RecommendedActivity): [key: string, ...values: unknown[]] | undefined {
  const { presentationcontext, localizedMessageParams = [] } = metadata;
  const key = presentationcontext?.content?.primary?.description;
  if (!key) return undefined;
  const singular = `${key}Singular`;
  const { has, text } = inject(LocaleService);
  const isOne = Number(localizedMessageParams[0]) === 1 && has(singular);
  const shownKey = isOne ? singular : key;
  // The service may have left out some values. The text would then show its placeholders, so it is
  // omitted.
  const hasAllValues = !/\{\d+\}/.test(text(shownKey, localizedMessageParams));
  return hasAllValues ? [shownKey, ...localizedMessageParams] : undefined;
}
