/** As `import('#agent')` gives it. Only an agent's page loads it, so everything else imports just its types. */
export type AgentModule = typeof import('#agent');
