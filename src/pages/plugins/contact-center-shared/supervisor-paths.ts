/** Where the supervisor modules lie below the contact-center area. */
export const supervisorPaths = { queues: 'queues', analytics: 'analytics' } as const;
