/** Does one thing at a time. What is asked for meanwhile is a second tap: nothing is done, and the answer is undefined. */
export class OneAtATime {
  private isRunning = false;

  async run<T>(act: () => Promise<T>): Promise<T | undefined> {
    if (this.isRunning) return undefined;
    this.isRunning = true;
    try {
      return await act();
    } finally {
      this.isRunning = false;
    }
  }
}
