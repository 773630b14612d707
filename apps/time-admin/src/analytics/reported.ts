/** Tells what has become of it, too. */
export async function reported<T>(work: Promise<T>, tell: (isDone: boolean) => void): Promise<T> {
  try {
    const answer = await work;
    tell(true);
    return answer;
  } catch (error) {
    tell(false);
    throw error;
  }
}
