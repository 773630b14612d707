import { QelButton } from '@vandrel/framework/kit/button';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import type { PayTypeGroup } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { criteriaOf, isPayTypeCriterion } from '../../model/payee-filter';
import type { Key as SharedKey } from '../../texts/en';
import type { Key } from '../texts/en';
import { pageSizes } from './payee-pages';
import type { PayrollListViewComponent } from './payroll-list-view-component';

const autoId = 'vandrel.app.payroll.payrollEntry';

/**
 * The bottom of the list, with the position and the buttons to change the page. It stays visible
 * below the payees.
 */
export const ListFoot = observer(function ListFoot({
  layout,
}: {
  layout: PayrollListViewComponent;
}) {
  const text = useText<Key | SharedKey>();
  const { paging, isFiltered, activeFilter } = layout.pages;
  const { page, pageSize, pages, collection } = paging;
  const count = collection.length;
  const payTypes = criteriaOf(activeFilter).filter(isPayTypeCriterion);
  const payTypeNames = payTypes.map(({ value }) =>
    text(`payroll.section.${value as PayTypeGroup}`),
  );
  const place = useRef<HTMLDivElement>(null);
  const formerPage = useRef(page);
  useEffect(() => {
    if (formerPage.current === page) return;
    formerPage.current = page;
    // Scrolls to the first payee of the new page.
    place.current?.parentElement?.scrollIntoView();
  }, [page]);
  if (count === 0) return null;
  const firstPosition = (page - 1) * pageSize + 1;
  const lastPosition = Math.min(firstPosition + pageSize - 1, count);
  const sizes = [...new Set([...pageSizes, pageSize])].toSorted((a, b) => a - b);
  const pager = {
    page,
    pages,
    pageSize,
    turnTo: (wished: number) => void layout.goToPage(wished),
    resize: (size: number) => void layout.onPageSizeChange(size),
  };
  return (
    <div
      ref={place}
      className="payroll-list-foot"
      data-pages={pages}
      data-vndlautoid={`${autoId}.activeFilter`}
    >
      <span>
        <span role="status" data-vndlautoid={`${autoId}.activeFilter.count`}>
          {text(
            'payroll.list.range',
            countText(firstPosition),
            countText(lastPosition),
            countText(count),
          )}
        </span>
        {payTypes.length > 0 && (
          <span data-vndlautoid={`${autoId}.activeFilter.workerPayType`}>
            {' '}
            · {payTypeNames.join(', ')}
          </span>
        )}
        {isFiltered && (
          <QelButton
            kind="tertiary"
            size="small"
            text="payroll.entry.showAll"
            onClick={() => void layout.showAll()}
          />
        )}
      </span>
      {count > sizes[0]! && (
        <QelPaginationControls autoId={`${autoId}.pageSize`} pager={pager} pageSizes={sizes} />
      )}
    </div>
  );
});
