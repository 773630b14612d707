/** Returns the content of the response, its status, and the ids of its messages. */
export async function answerWithMessageIds(
  answer: Promise<Response>,
): Promise<Record<string, any>> {
  const response = await answer;
  const { messages = [], ...content } = await response.json().catch(() => ({}));
  return {
    ...content,
    status: response.status,
    ids: messages.map(({ messageId }: { messageId: string }) => messageId),
  };
}
