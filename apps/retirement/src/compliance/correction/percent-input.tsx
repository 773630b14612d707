import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { faultOfPercent, maximumAllocPercent } from './profit-sharing';

const id = ids.TOP_HEAVY.CORRECTIONS.PROFIT_SHARING_CORRECTION.CUSTOM_PERCENT;
const details = 'retirement.topHeavy.correction.table.profitSharingDetails';

interface PercentProps {
  minProfitSharingPercent: number;
  profitSharingPercent: number;
  updateProfitSharingPercent(percent: number): unknown;
}

const editOf = ({ profitSharingPercent, updateProfitSharingPercent }: PercentProps) =>
  new EditForm({
    start: { percent: `${profitSharingPercent}` },
    isStored: true,
    save: ({ percent }) => updateProfitSharingPercent(Number(percent)),
  });

/** How much of everybody’s pay is shared out. */
export function ProfitSharingPercentInput(props: PercentProps) {
  const text = useText<Key>();
  const { minProfitSharingPercent } = props;
  const edit = useController(() => editOf(props));
  const errors = {
    nan: text(`${details}.error.nan`, minProfitSharingPercent, maximumAllocPercent),
    precise: text(`${details}.error.precise`),
  };
  return (
    <EditFields edit={edit} save={`${details}.updateButton` satisfies Key} autoId={id.UPDATE_BUTTON} className="correction-percent">
      {({ percent }) => {
        const fault = faultOfPercent(percent, minProfitSharingPercent);
        return (
          <QelFigureField
            {...edit.field('percent')}
            required
            autoId={id.INPUT}
            label={`${details}.label` satisfies Key}
            read={() => (fault ? undefined : percent)}
            error={errors[fault ?? 'nan']}
          />
        );
      }}
    </EditFields>
  );
}
