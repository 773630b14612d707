import './toolbox.css';
import { localStore } from '@vandrel/core/stores';
import { criticalError } from '@vandrel/framework/critical-error';
import { openDialog } from '@vandrel/framework/dialogs';
import { namedError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { bilingual, LocaleService, useText } from '@vandrel/framework/locale';
import {
  type LogEntry,
  Logger,
  type LogLevel,
  levels,
  type NamedLogger,
} from '@vandrel/framework/logger';
import { Tracker } from '@vandrel/framework/tracking';
import { type ReactNode, useEffect, useState } from 'react';
import type { Key } from './texts/en';

const texts = bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') });

/** The dialog with tools for developers. It works on all devices. */
export async function showToolbox(): Promise<void> {
  await inject(LocaleService).ready([texts]);
  void openDialog(Toolbox, undefined, {
    name: 'gaffers',
    isForPage: true,
    showClose: true,
    width: 720,
  });
}

function Toolbox() {
  return (
    <DialogFrame title="qel.landing.gaffers.title">
      <div className="toolbox">
        <Log />
        <Errors />
        <Loggers />
        <Performance />
        <RatingPrompt />
      </div>
    </DialogFrame>
  );
}

function Tool({ title, children }: { title: Key; children: ReactNode }) {
  return (
    <section>
      <h3>{useText<Key>()(title)}</h3>
      {children}
    </section>
  );
}

const logTextOf = ({ level, time, logger, parts }: LogEntry) =>
  `\n${level}\n${time.toISOString()}\n[${logger}]\n${parts.map(String).join(' ')}\n\n`;

function Log() {
  const text = useText<Key>();
  const [log, setLog] = useState('');
  useEffect(() => Logger.addAppender((entry) => setLog((before) => before + logTextOf(entry))), []);
  return (
    <Tool title="qel.landing.gaffers.console">
      <textarea readOnly rows={10} aria-label={text('qel.landing.gaffers.console')} value={log} />
    </Tool>
  );
}

const Errors = () => (
  <Tool title="qel.landing.gaffers.errors">
    <div className="toolbox-actions">
      <QelButton
        text="qel.landing.gaffers.errors.critical"
        onClick={() => criticalError.show(new Error('unhandled error'))}
      />
      <QelButton
        text="qel.landing.gaffers.errors.quiet"
        onClick={() => Tracker.errors.log(namedError('QuonError', 'app load error'))}
      />
    </div>
  </Tool>
);

interface SearchableListProps<Item> {
  /** Called for each search, because loggers are only created with their applications. */
  items: () => readonly Item[];
  search: Key;
  children(item: Item): ReactNode;
}

/** A search field with the matching items. */
function SearchableList<Item extends { name: string }>({
  items,
  search,
  children,
}: SearchableListProps<Item>) {
  const text = useText<Key>();
  const [searchText, setSearchText] = useState('');
  const foundItems = items().filter(({ name }) =>
    name.toLowerCase().includes(searchText.toLowerCase()),
  );
  return (
    <>
      <QelField
        name="search"
        type="search"
        label={search}
        value={searchText}
        onChange={setSearchText}
      />
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it is scrolled by key. */}
      <section className="toolbox-rows" tabIndex={0} aria-label={text(search)}>
        <QelCardList>{foundItems.map(children)}</QelCardList>
      </section>
    </>
  );
}

const Loggers = () => (
  <Tool title="qel.landing.gaffers.logger">
    <SearchableList items={Logger.all} search="qel.landing.gaffers.logger.placeholder">
      {(logger) => <Level key={logger.name} logger={logger} />}
    </SearchableList>
  </Tool>
);

function Level({ logger }: { logger: NamedLogger }) {
  const [level, setLevel] = useState(logger.level);
  const change = (next: string) => {
    logger.level = next as LogLevel;
    setLevel(logger.level);
  };
  return (
    <li>
      <QelField
        name={logger.name}
        label={logger.name}
        options={levels.map((one) => [one, one])}
        value={level}
        onChange={change}
      />
    </li>
  );
}

function Performance() {
  const [entries, setEntries] = useState<PerformanceEntryList>([]);
  const list = (type: 'mark' | 'measure') => () => setEntries(performance.getEntriesByType(type));
  return (
    <Tool title="qel.landing.gaffers.performance">
      <div className="toolbox-actions">
        <QelButton text="qel.landing.gaffers.performance.marks" onClick={list('mark')} />
        <QelButton text="qel.landing.gaffers.performance.measures" onClick={list('measure')} />
      </div>
      <SearchableList
        items={() => entries}
        search="qel.landing.gaffers.performance.search.placeholder"
      >
        {({ name, startTime, duration }) => (
          <li key={`${name} ${startTime}`}>
            <span>{name}</span>
            <small>{`${Math.round(startTime)} ms + ${Math.round(duration)} ms`}</small>
          </li>
        )}
      </SearchableList>
    </Tool>
  );
}

/** The storage key of the phone app. */
const reviewDataKey = 'vandrel.native.appReview.data';
interface ReviewData {
  quietUntil?: number;
}
const readReviewData = () =>
  localStore()
    .get<ReviewData | null>(reviewDataKey)
    .catch(() => null);

/** Shows when the phone app may ask for a rating again, and lets developers change it. */
function RatingPrompt() {
  const text = useText<Key>();
  const dates = useDates();
  const [quietUntil, setQuietUntil] = useState<number>();
  const refresh = async () => {
    const data = await readReviewData();
    setQuietUntil(data?.quietUntil);
  };
  useEffect(() => void refresh(), []);
  const endQuietPeriod = async () => {
    const data = await readReviewData();
    if (data?.quietUntil)
      await localStore().set(reviewDataKey, { ...data, quietUntil: Date.now() - 1000 });
    await refresh();
  };
  const clear = async () => {
    await localStore().delete(reviewDataKey);
    await refresh();
  };
  return (
    <Tool title="qel.landing.gaffers.native">
      <p>
        {quietUntil
          ? text(
              'qel.landing.gaffers.native.quietUntil',
              dates.moment(new Date(quietUntil), 'medium'),
            )
          : text('qel.landing.gaffers.native.notSet')}
      </p>
      <div className="toolbox-actions">
        <QelButton text="qel.landing.gaffers.native.end" onClick={() => void endQuietPeriod()} />
        <QelButton text="qel.landing.gaffers.native.clear" onClick={() => void clear()} />
      </div>
    </Tool>
  );
}
