import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';
import type { Individual, NoteReply } from '../records';
import type { Key } from '../texts/en';

interface AuthoredTextProps extends Pick<NoteReply, 'created' | 'isOwn'> {
  author?: Individual;
  /** Shown at the end of the line, such as a menu. */
  tools?: ReactNode;
  children?: ReactNode;
}

export function AuthoredText({ author, created, isOwn, tools, children }: AuthoredTextProps) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <div className="candidate-written">
      <QelAvatar
        size="small"
        imageId={author?.photoId}
        initials={author?.initials}
        avatarKey={author?.ueid}
      />
      <div>
        <small>
          <strong>{isOwn ? text('candidate.you') : author?.displayText}</strong>{' '}
          <time dateTime={created}>{dates.moment(created, 'medium')}</time>
        </small>
        {children}
      </div>
      {tools}
    </div>
  );
}
