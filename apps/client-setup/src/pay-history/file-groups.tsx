import { today } from '@vandrel/core/day';
import { fill } from '@vandrel/core/fill';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { codeText, useText } from '@vandrel/framework/locale';
import { sortBy } from 'es-toolkit';
import { useState } from 'react';
import { Examples } from './examples';
import { firmsZone } from './history-options';
import type { FileCategory, FileGroup, UploadedFile } from './history-service';
import type { Key } from './texts/en';

const id = 'vandrel.cso.priorPayroll.categories';

interface FileGroupsProps {
  caid: string;
  groups: readonly FileGroup[];
  uploaded: readonly UploadedFile[];
  /** The `categoryType`s of what is going to be sent. */
  chosen: readonly string[];
  onChoose(chosen: readonly string[]): void;
}

/** What the firm needs, with examples of it. Whoever sends files ticks what stands in them. */
export function FileGroups({ caid, groups, uploaded, chosen, onChoose }: FileGroupsProps) {
  const [examples] = useState(() => new Examples(caid));
  useText();
  return groups
    .filter(({ categories }) => categories?.length > 0)
    .map(({ fileRowName, headerIcon, categories }) => (
      <QelCard
        key={fileRowName}
        autoId={`${id}.${fileRowName}`}
        header={
          <span className="setup-card-name">
            <QelIcon name={headerIcon?.replace(/^#/, '') ?? 'ico_document_list'} />
            {codeText('setup.files.', `${fileRowName}.fileRowTitle`)}
          </span>
        }
        description={codeText('setup.files.', `${fileRowName}.fileRowSubtitle`)}
      >
        <ul className="setup-categories">
          {categories.map((category) => (
            <Category
              key={category.categoryType}
              category={category}
              examples={examples}
              isThere={uploaded.some((file) => file.categories?.includes(category.categoryType))}
              isChosen={chosen.includes(category.categoryType)}
              onChoose={(isChosen) =>
                onChoose(isChosen ? [...chosen, category.categoryType] : chosen.filter((one) => one !== category.categoryType))
              }
            />
          ))}
        </ul>
      </QelCard>
    ));
}

interface CategoryProps {
  category: FileCategory;
  examples: Examples;
  isThere: boolean;
  isChosen: boolean;
  onChoose(isChosen: boolean): void;
}

function Category({ category, examples, isThere, isChosen, onChoose }: CategoryProps) {
  const text = useText<Key>();
  const { categoryType, exampleFiles = [] } = category;
  const name = fill(codeText('setup.files.', `${categoryType}.caption`), [today(firmsZone).slice(0, 4)]);
  return (
    <li>
      <div>
        <QelCheck name={categoryType} label={name} value={isChosen} onChange={onChoose} />
        <small>{codeText('setup.files.', `${categoryType}.description`)}</small>
      </div>
      {isThere && (
        <span className="setup-received">
          <QelIcon name="check" />
          {text('setup.files.received')}
        </span>
      )}
      {exampleFiles.length > 0 && (
        <QelRowMenu
          label={text('setup.files.examples', name)}
          options={() =>
            sortBy(exampleFiles, [({ fileType }) => fileType !== 'EXAMPLE']).map(({ fileType, fileKey }) => ({
              text: fileType === 'EXAMPLE' ? 'setup.files.example' : 'setup.files.template',
              disabled: !fileKey,
              onClick: () => examples.saving.run(fileKey!),
            }))
          }
        />
      )}
    </li>
  );
}
