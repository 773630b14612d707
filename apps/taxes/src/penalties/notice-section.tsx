import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { useText } from '@vandrel/framework/locale';
import { ids } from './ids';
import { type NoticeListProps, noticeList } from './notice-list';
import type { Key } from './texts/en';

export function NoticeSection(props: NoticeListProps) {
  const { kind } = props;
  const text = useText<Key>();
  const list = useController(() => noticeList(props));
  return (
    <section data-testid={ids[kind]}>
      <h2>{text(`taxes.penalties.${kind}`)}</h2>
      <p>{text(`taxes.penalties.${kind}Text`)}</p>
      <QelList
        list={list}
        label={`taxes.penalties.${kind}` satisfies Key}
        empty={
          <QelEmptyStateMessage
            autoId={`${ids.none}.${kind}`}
            icon="thumb-up"
            title="taxes.penalties.none"
            description={`taxes.penalties.${kind}None` satisfies Key}
          />
        }
      />
    </section>
  );
}
