import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { onboardingService } from '../client';
import { bundleCodePrefix } from '../codes';
import { TaskFoot, useTask } from '../frame/task';
import type { Key } from './texts/en';

/** The product code of clients that have bought only payroll. */
const payrollOnlyCode = 'PAY01701';
const items = {
  bundle: ['people', 'timeOff', 'documents'],
  payroll: ['people', 'taxes', 'contacts'],
  others: ['people', 'contacts'],
} as const;

function itemsFor(productCodes: readonly string[]): readonly string[] {
  if (productCodes.some((code) => code.startsWith(bundleCodePrefix))) return items.bundle;
  return productCodes.includes(payrollOnlyCode) ? items.payroll : items.others;
}

async function loadRecommendations(caid: string) {
  const products = await onboardingService.subscriptions({ caid });
  return itemsFor(products.flatMap(({ productCode }) => productCode ?? []));
}

/**
 * The task with recommendations that help from the first payroll on. They can also be done later.
 */
export function RecommendedStep() {
  const text = useText<Key>();
  const { company } = useTask();
  const { load } = useController(() => loadOnce(() => loadRecommendations(company.caid)));
  return (
    <>
      <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
        {(keys) => (
          <QelCard header="setup.recommended" description="setup.recommended.text">
            <ul className="setup-checked">
              {keys.map((key) => (
                <li key={key}>
                  <QelIcon name="check" />
                  <span>
                    <strong>{text(`setup.recommended.${key}` as Key)}</strong>{' '}
                    <small>{text(`setup.recommended.${key}.text` as Key)}</small>
                  </span>
                </li>
              ))}
            </ul>
          </QelCard>
        )}
      </QelLoad>
      <TaskFoot />
    </>
  );
}
