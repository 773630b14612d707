import { dayOf } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { userInfo } from '@vandrel/framework/user';
import type { Key } from './texts/en';

/** Returns a function for the name of an author. Users see "You" instead of their own name. */
export function useAuthorName(): (
  guid: string | undefined,
  firstName?: string,
  lastName?: string,
) => string {
  const text = useText<Key>();
  return (guid, firstName, lastName) =>
    guid === userInfo().guid
      ? text('vandrel.app.humanresources.hrLog.you')
      : standardFormatName(firstName, lastName);
}

interface AuthorAndDateProps {
  author: string;
  createdDate: string | undefined;
  /** Missing until the record is changed. */
  changedDate?: string;
  /** True to show times, too. Long lists show only the days. */
  hasTimes?: boolean;
}

export function AuthorAndDate({ author, createdDate, changedDate, hasTimes }: AuthorAndDateProps) {
  const text = useText<Key>();
  const dates = useDates();
  const createdText = hasTimes
    ? dates.moment(createdDate, 'medium')
    : dates.day(dayOf(createdDate));
  const changedText = () =>
    hasTimes
      ? ` · ${text('vandrel.app.humanresources.hrLog.editedAt', dates.moment(changedDate!, 'medium'))}`
      : ` ${text('vandrel.app.humanresources.hrLog.editedParenthesis')}`;
  return (
    <small>
      {author}
      {author && createdText && ' · '}
      <time dateTime={createdDate}>{createdText}</time>
      {changedDate && changedText()}
    </small>
  );
}
