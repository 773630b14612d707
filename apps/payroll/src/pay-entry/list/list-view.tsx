import { useController } from '@vandrel/framework/controller';
import { TableHead } from '../table-head';
import { ListFrame } from './list-frame';
import { PayrollListViewComponent } from './payroll-list-view-component';

export function ListView() {
  const layout = useController(() => new PayrollListViewComponent());
  return <ListFrame layout={layout} head={<TableHead />} />;
}
