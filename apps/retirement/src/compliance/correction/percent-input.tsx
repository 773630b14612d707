import type { EditForm } from '@vandrel/framework/edit-form';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { faultOfPercent, maximumAllocPercent } from './profit-sharing';

const id = ids.TOP_HEAVY.CORRECTIONS.PROFIT_SHARING_CORRECTION.CUSTOM_PERCENT;
const details = 'retirement.topHeavy.correction.table.profitSharingDetails';

interface PercentProps {
  edit: EditForm<{ percent: string }, void>;
  minProfitSharingPercent: number;
}

const UpdateButton = observer(function UpdateButton({ edit }: Pick<PercentProps, 'edit'>) {
  return (
    <QelButton
      type="submit"
      size="small"
      form={edit.formId}
      text={`${details}.updateButton`}
      autoId={id.UPDATE_BUTTON}
      loading={edit.isSending}
    />
  );
});

/** The field for the percentage of pay that each employee gets. */
export function ProfitSharingPercentInput({ edit, minProfitSharingPercent }: PercentProps) {
  const text = useText<Key>();
  const errors = {
    nan: text(`${details}.error.nan`, minProfitSharingPercent, maximumAllocPercent),
    precise: text(`${details}.error.precise`),
  };
  return (
    <EditFields edit={edit} actions={<UpdateButton edit={edit} />}>
      {({ percent }) => {
        const fault = faultOfPercent(percent, minProfitSharingPercent);
        return (
          <QelFigureField
            {...edit.field('percent')}
            required
            autoId={id.INPUT}
            label={`${details}.label`}
            read={() => (fault ? undefined : percent)}
            error={errors[fault ?? 'nan']}
          />
        );
      }}
    </EditFields>
  );
}
