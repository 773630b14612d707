import { QelButton } from '@vandrel/framework/kit/button';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { ZrtInputContainer } from '@vandrel/zarnet/input-container';
import { observer } from 'mobx-react-lite';
import { useEffect, useId, useRef, useState } from 'react';
import { longestNote, type PunchClockController } from './punch-clock-controller';
import type { Key } from './texts/en';

/** A few words for whoever checks the hours. They go with the next punch. */
export const PunchNote = observer(function PunchNote({ clock }: { clock: PunchClockController }) {
  const text = useText<Key>();
  const id = useId();
  const [isOpen, setIsOpen] = useState(false);
  const area = useRef<HTMLTextAreaElement>(null);
  const { note, isNoteTooLong } = clock;
  useEffect(() => {
    // It has just been asked for, and can take the focus once its frame is drawn.
    if (isOpen) void area.current?.closest<ZrtInputContainer>('zrt-input-container')?.updateComplete.then(() => area.current?.focus());
  }, [isOpen]);
  if (!isOpen && !note) {
    return (
      <QelButton
        kind="tertiary"
        size="small"
        icon="editing-pencil"
        text="app.time.punch.addNote"
        autoId="punchClock.addNote"
        className="punch-clock-note"
        onClick={() => setIsOpen(true)}
      />
    );
  }
  return (
    <FieldFrame
      id={id}
      label="app.time.punch.note"
      message={isNoteTooLong && text('app.time.punch.noteTooLong', longestNote, note.length)}
      className="punch-clock-note"
    >
      <textarea
        ref={area}
        id={id}
        rows={2}
        value={note}
        aria-invalid={isNoteTooLong}
        aria-describedby={isNoteTooLong ? `${id}-error` : undefined}
        data-vndlautoid="punchClock.note"
        onChange={({ target }) => clock.writeNote(target.value)}
        // Whoever empties it may want to begin anew.
        onFocus={() => setIsOpen(true)}
        onBlur={() => setIsOpen(false)}
      />
    </FieldFrame>
  );
});
