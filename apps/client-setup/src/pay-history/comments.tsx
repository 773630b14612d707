import { standardFormatName } from '@vandrel/core/person-name';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { type FileComment, genericCommentsName } from './history-service';
import type { Key } from './texts/en';

const id = 'vandrel.cso.priorPayroll.comments';

interface CommentsProps {
  comments: readonly FileComment[];
  /** Only staff see who wrote a comment. */
  isInternalUser: boolean;
}

export function Comments({ comments, isInternalUser }: CommentsProps) {
  const text = useText<Key>();
  const { moment } = useDates();
  const subjectOf = (item: FileComment['item'] | undefined) => {
    const isAboutAll = !item?.name || item.name.includes(genericCommentsName);
    return isAboutAll ? text('setup.files.generalComment') : item.name;
  };
  return (
    <QelCard header="setup.files.comments" autoId={id}>
      <ul className="setup-comments">
        {comments.map(({ item, trackingData, message, createdByUserDetails: author }, index) => (
          <li key={`${trackingData?.createdOn} ${index}`} {...autoIdProps(`${id}.${index}`)}>
            <ZrtTag data-variant="warmGrey">{subjectOf(item)}</ZrtTag>
            <small>{moment(trackingData?.createdOn, 'medium')}</small>
            <p>{message}</p>
            {isInternalUser && author && (
              <small>{standardFormatName(author.firstName, author.lastName)}</small>
            )}
          </li>
        ))}
      </ul>
    </QelCard>
  );
}
