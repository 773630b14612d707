export const TEST_ID_ARTICLE_STANDALONE = 'vandrel.app.helpcenter.article';
export const TEST_ID_ARTICLE_FEEDBACK_FOOTER_CHAT_INPUT_BUTTON =
  'vandrel.app.helpcenter.article.feedback.chat';
export const TEST_ID_GUIDE = 'vandrel.app.helpcenter.guide';
export const TEST_ID_GUIDE_ARTICLE_OPTION = 'vandrel.app.helpcenter.guide.article';
export const TEST_ID_SEARCH_INPUT = 'vandrel.app.helpcenter.search.input';
export const TEST_ID_SEARCH_BUTTON = 'vandrel.app.helpcenter.search.button';
export const TEST_ID_CATEGORY_CARD = 'vandrel.app.helpcenter.category';
export const TEST_ID_CHAT_INPUT_FORM = 'vandrel.app.helpcenter.chat.form';
export const TEST_ID_CHAT_INPUT = 'vandrel.app.helpcenter.chat.input';
export const TEST_ID_CHAT_INPUT_BUTTON = 'vandrel.app.helpcenter.chat.button';
