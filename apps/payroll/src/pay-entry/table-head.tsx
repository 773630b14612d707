import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { columnGroups } from './columns';
import type { PayeeSections } from './payee-sections';
import type { Key } from './texts/en';

/**
 * The column headings. Screen readers skip them, because every figure has its own label. The order
 * within sections can be reversed here.
 */
export const TableHead = observer(function TableHead({ sections }: { sections?: PayeeSections }) {
  const text = useText<Key>();
  return (
    <div className="payroll-head">
      {sections ? (
        <ZrtButton role="link" aria-label={text('payroll.entry.sort')} onClick={sections.reverse}>
          {text('payroll.entry.payee')}
          <QelIcon name={sections.reverseSort ? 'sortArrow_down' : 'sortArrow_up'} />
        </ZrtButton>
      ) : (
        <span aria-hidden="true">{text('payroll.entry.payee')}</span>
      )}
      <span aria-hidden="true">{text('payroll.entry.earning')}</span>
      {columnGroups.map(([column]) => (
        <span key={column} className="payroll-figure" aria-hidden="true">
          {text(`payroll.entry.${column!}`)}
        </span>
      ))}
      <span className="payroll-status" aria-hidden="true">
        {text('payroll.entry.status')}
      </span>
    </div>
  );
});
