import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { translator } from '@vandrel/framework/locale';
import { userInfo } from '@vandrel/framework/user';
import type {
  EarningsLayoutRecord,
  ImportPreviewPayComponent,
  PreviewTable,
} from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import type { Key } from './texts/en';

const textOf = translator<Key>();

type Pay = Pick<ImportPreviewPayComponent, 'cltPcId'>;
type PreviewChecks = Pick<PreviewTable, 'workerChecks'>;
interface LayoutParts {
  earningsLayoutId: string;
  name: string;
  payComponents: readonly Pay[];
  owner: string;
}

const measures = ['AMOUNT', 'HOURS', 'RATE'];

/** Creates a layout with a column for each earning in the file, in the same order. */
export function buildEarningsLayout({
  earningsLayoutId,
  name,
  payComponents,
  owner,
}: LayoutParts): EarningsLayoutRecord {
  const ids = new Set(payComponents.flatMap(({ cltPcId }) => cltPcId ?? []));
  return {
    id: earningsLayoutId,
    name,
    shared: true,
    default_rows: 1,
    owner,
    pay_components: Array.from(ids, (id, index) => ({
      pk: String(id),
      audience: null,
      sequence: null,
      sequence_collection: measures.map((measure, measureIndex) => ({
        measure,
        sequence: index * measures.length + measureIndex + 1,
      })),
    })),
  };
}

/** Saves the layout. Each import replaces the one before it. */
async function createSmartImportLayout(
  clientId: string,
  { workerChecks }: PreviewChecks,
): Promise<string> {
  const layout = buildEarningsLayout({
    earningsLayoutId: `${clientId}_SMART_IMPORT_LAYOUT`,
    name: 'Smart Import Layout',
    payComponents: workerChecks.flatMap(({ payComponents }) => payComponents),
    owner: userInfo().guid,
  });
  await payrollService.saveImportLayout({ clientId }, layout);
  return layout.id;
}

/**
 * Saves what pay entry shows after an import: the employees with a check, and the columns of the
 * file.
 */
export async function saveImportArrangement(
  { displayId }: Pick<ClientSelectionItem, 'displayId'>,
  preview: PreviewChecks,
) {
  const displayName = textOf('timeImport.filter.name');
  const filter = {
    id: { entityKey: `${displayId}_SMART_IMPORT_FILTER` },
    displayName,
    criteria: [{ key: 'CHECK' as const, value: 'PAID', displayName }],
  };
  const [layoutId] = await Promise.all([
    createSmartImportLayout(displayId, preview),
    payrollService.saveFilterGroup({ clientId: displayId }, filter),
  ]);
  return { tempFilterId: filter.id.entityKey, tempFilterName: displayName, tempLayoutId: layoutId };
}
