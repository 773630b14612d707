import { dayOf } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { userInfo } from '@vandrel/framework/user';
import type { Key } from './texts/en';

/** By which name readers know somebody who has written something. */
export function useAuthorName(): (guid: string | undefined, firstName?: string, lastName?: string) => string {
  const text = useText<Key>();
  return (guid, firstName, lastName) =>
    guid === userInfo().guid ? text('vandrel.app.humanresources.hrLog.you') : standardFormatName(firstName, lastName);
}

interface WrittenProps {
  author: string;
  createdDate: string | undefined;
  /** Left out until somebody changes it. */
  changedDate?: string;
  /** With the times. Among hundreds the days say enough. */
  isWhole?: boolean;
}

/** Who has written a note or a goal, and when. */
export function AuthorAndDate({ author, createdDate, changedDate, isWhole }: WrittenProps) {
  const text = useText<Key>();
  const dates = useDates();
  const when = isWhole ? dates.moment(createdDate, 'medium') : dates.day(dayOf(createdDate));
  const changed = () =>
    isWhole
      ? ` · ${text('vandrel.app.humanresources.hrLog.editedAt', dates.moment(changedDate!, 'medium'))}`
      : ` ${text('vandrel.app.humanresources.hrLog.editedParenthesis')}`;
  return (
    <small>
      {author}
      {author && when && ' · '}
      <time dateTime={createdDate}>{when}</time>
      {changedDate && changed()}
    </small>
  );
}
