export async function answerWithMessageIds(
  answer: Promise<Response>,
): Promise<Record<string, any>> {
  const response = await answer;
  const { messages = [], ...said } = await response.json().catch(() => ({}));
  return {
    ...said,
    status: response.status,
    ids: messages.map(({ messageId }: { messageId: string }) => messageId),
  };
}
