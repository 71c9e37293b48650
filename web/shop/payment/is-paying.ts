import { heldWork } from '#web/core/leaving';
import { readReturn } from './payment-return';

/** Whether a payment is being made, or completed after the return from a bank's page. */
export const isPaying = (): boolean => heldWork() === 'payment' || readReturn(location.hash) !== null;

/** Resolves once no payment is being made or completed any more. */
export async function afterPayment(): Promise<void> {
  while (isPaying()) await new Promise((resolve) => setTimeout(resolve, 500));
}
