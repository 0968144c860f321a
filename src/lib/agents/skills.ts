/*
 * Asks the server for its list of skills and rebuilds each entry field by field, so that only
 * name, description and tags reach the caller.
 */
import { list, record, requestJson, text } from '@/lib/http';

/** Something that agents can do. */
export interface SkillSummary {
  name: string;
  description: string;
  tags: string[];
}

export async function listSkills(): Promise<SkillSummary[]> {
  const { skills } = record(await requestJson('/api/skills/list'));
  return list(skills).map((value) => {
    const { name, description, tags } = record(value);
    return { name: text(name), description: text(description), tags: list(tags).map((tag) => text(tag)) };
  });
}
