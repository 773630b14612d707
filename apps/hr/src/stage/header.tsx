import { autoIdProps } from '@vandrel/framework/auto-id';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import {
  BackLink,
  QelUnifiedHeader,
  type QelUnifiedHeaderProps,
} from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import { useStage } from './hr-stage';

const way = 'vandrel.app.humanresources.components.breadcrumbHeader';

export const HrHeader = observer(function HrHeader(
  props: Omit<QelUnifiedHeaderProps, 'breadcrumb'>,
) {
  const { back } = useStage();
  const id = `${way}.previous`;
  const link = back ? (
    <BackLink text={back.text} autoId={id} onClick={() => back.open()} />
  ) : (
    <QelBackLink autoId={id} />
  );
  return <QelUnifiedHeader {...props} breadcrumb={<div {...autoIdProps(way)}>{link}</div>} />;
});
