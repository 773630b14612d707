const own = 'vandrel.app.time.filter';

/** For tests and automation. */
export const ids = {
  link: `${own}.link`,
  header: `${own}.header`,
  count: `${own}.count`,
  dialog: `${own}.name.dialog`,
  title: `${own}.header.filters`,
  choice: (kind: string) => `${own}.name.${kind}`,
  cancel: `${own}.cancelButton`,
  reset: `${own}.resetButton`,
  apply: `${own}.applyButton`,
  box: (text: string, id: string) => `${own}.multiselectcard.${text}.${id}`,
  tree: `${own}.tree`,
  days: 'vandrel.app.time.timecard.details.stage.grid.datenavigation.customdates.daterange',
};
