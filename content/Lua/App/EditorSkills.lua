-- Saves default skills for the battle editor's heroes. Without saved skills, a hero would have no skill buttons.
local json = require "cjson"

local EditorSkills = {}

local SLOTS = { 0, 1, 2, 3, 4, 80 }
local chainsByJob = {
  { { 10101, 10111, 10121 }, { 10201 }, { 10301 }, { 10401 }, { 10501, 10701 }, { 10601 } },
  { { 20101, 20111, 20121 }, { 20201 }, { 20301 }, { 20401 }, { 20501 }, { 20601 } },
}

local function buildSkillPage(job, chains)
  local groups = {}
  for i, chain in ipairs(chains) do
    local skills = {}
    for phase, id in ipairs(chain) do skills[phase] = { ConfigId = id, BaseId = id - 1 } end -- every skill starts at level 1
    groups[i] = { SoltId = SLOTS[i], Skills = skills }
  end
  return json.encode { jobId = job, groups = groups }
end

function EditorSkills.writeDefaults()
  for job, chains in ipairs(chainsByJob) do
    local key = "BattleEditorSkills_" .. job
    if not Preferences.Has(key) then Preferences.Set(key, buildSkillPage(job, chains)) end
  end
end

return EditorSkills
