import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { lowerCase, sortBy, upperFirst, without } from 'es-toolkit';
import { useState } from 'react';
import { Examples } from './examples';
import type { FileCategory, FileGroup, UploadedFile } from './history-service';
import type { Key } from './texts/en';

const id = 'vandrel.cso.priorPayroll.categories';

interface FileGroupsProps {
  caid: string;
  groups: readonly FileGroup[];
  /** The year in which the company has paid people. */
  year: number;
  uploaded: readonly UploadedFile[];
  /** The `categoryType`s of the files that the user is about to send. */
  chosenCategories: readonly string[];
  onChange(chosen: readonly string[]): void;
}

/**
 * Returns the text of a category. The firm may have added one that the portal has no text for:
 * "DIRECT_DEPOSITS" then becomes "Direct deposits".
 */
function nameOf(code: string, part: 'fileRowTitle' | 'caption', ...args: unknown[]): string {
  const { has, text } = inject(LocaleService);
  const key = `setup.files.${code}.${part}`;
  return has(key) ? text(key, args) : upperFirst(lowerCase(code));
}
function descriptionOf(code: string, part: 'fileRowSubtitle' | 'description'): string | undefined {
  const { has, text } = inject(LocaleService);
  const key = `setup.files.${code}.${part}`;
  return has(key) ? text(key) : undefined;
}

/**
 * Lists the files that the firm needs, with examples. The user ticks what their own files contain.
 */
export function FileGroups({
  caid,
  groups,
  year,
  uploaded,
  chosenCategories,
  onChange,
}: FileGroupsProps) {
  const [examples] = useState(() => new Examples(caid));
  const change = (categoryType: string, isChosen: boolean) =>
    onChange(
      isChosen ? [...chosenCategories, categoryType] : without(chosenCategories, categoryType),
    );
  // Files can't be sent for a category without a code.
  const usableGroups = groups
    .map((group) => ({
      ...group,
      categories: group.categories?.filter(({ categoryType }) => categoryType) ?? [],
    }))
    .filter(({ categories }) => categories.length > 0);
  return usableGroups.map(({ fileRowName = '', headerIcon, categories }) => (
    <QelCard
      key={fileRowName}
      autoId={`${id}.${fileRowName}`}
      header={
        <span className="setup-card-name">
          <QelIcon name={headerIcon?.replace(/^#/, '') ?? 'ico_document_list'} />
          {nameOf(fileRowName, 'fileRowTitle')}
        </span>
      }
      description={descriptionOf(fileRowName, 'fileRowSubtitle')}
    >
      <ul className="setup-categories">
        {categories.map((category) => (
          <Category
            key={category.categoryType}
            category={category}
            year={year}
            examples={examples}
            isReceived={uploaded.some((file) => file.categories?.includes(category.categoryType))}
            isChosen={chosenCategories.includes(category.categoryType)}
            onChange={(isChosen) => change(category.categoryType, isChosen)}
          />
        ))}
      </ul>
    </QelCard>
  ));
}

interface CategoryProps {
  category: FileCategory;
  year: number;
  examples: Examples;
  isReceived: boolean;
  isChosen: boolean;
  onChange(isChosen: boolean): void;
}

function Category({ category, year, examples, isReceived, isChosen, onChange }: CategoryProps) {
  const text = useText<Key>();
  const { categoryType, exampleFiles = [] } = category;
  const name = nameOf(categoryType, 'caption', year);
  const examplesFirst = sortBy(exampleFiles, [({ fileType }) => fileType !== 'EXAMPLE']);
  return (
    <li>
      <div>
        <QelCheck name={categoryType} label={name} value={isChosen} onChange={onChange} />
        <small>{descriptionOf(categoryType, 'description')}</small>
      </div>
      {isReceived && (
        <span className="setup-received">
          <QelIcon name="check" />
          {text('setup.files.received')}
        </span>
      )}
      {exampleFiles.length > 0 && (
        <QelRowMenu
          label={text('setup.files.examples', name)}
          options={() =>
            examplesFirst.map(({ fileType, fileKey }) => ({
              text: fileType === 'EXAMPLE' ? 'setup.files.example' : 'setup.files.template',
              disabled: !fileKey,
              onClick: () => examples.downloading.run(fileKey!),
            }))
          }
        />
      )}
    </li>
  );
}
