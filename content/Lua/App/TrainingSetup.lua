-- Stores the selected training options and builds the command that starts a training session.
local TrainingSetup = {
  FREE = 0, LIMIT = 1, COUNT = 2, HITS = 3,
  COUNTDOWN = 4000, -- ms; the length of the battle's countdown before a timed training
}

local ATTRIBUTE_GROUP = 1 -- group in MonsterUnitAttrsConfig that contains the training opponents' attributes
local INVULNERABLE_BUFF, STEADFAST_BUFF = 1071, 1072 -- ids in BuffsConfig

-- The training settings and their choices. Each choice has a name and a value. Its text key is Training_<setting>_<choice>.
TrainingSetup.settings = {
  { name = "kind", { "Limit", TrainingSetup.LIMIT }, { "Count", TrainingSetup.COUNT }, { "Hits", TrainingSetup.HITS }, { "Free", TrainingSetup.FREE } },
  { name = "time", { "15", 15000 }, { "30", 30000 }, { "60", 60000 } },
  { name = "partner", { "StrawMan", 1501 }, { "Lancer", 1005 }, { "Elder", 1006 }, { "OldCap", 1401 } },
  { name = "level", { "Sturdy", 10 }, { "Tireless", 30 }, { "Frail", 1 } },
  -- Attribute changes have the format "main type:sub type:value:bonus type". The "hero" setting uses the same format.
  { name = "state", { "Fresh", {} }, { "Wounded", { attributeChanges = "2:0:0.3:1" } },
    { "Armoured", { attributeChanges = "2:4:2:1,2:5:2:1" } }, { "Steadfast", { buff = STEADFAST_BUFF } } },
  { name = "blows", { "Usual", {} }, { "Sure", { alwaysHits = 1 } }, { "Breaking", { alwaysHits = 1, alwaysBreaks = 1 } } },
  { name = "hero", { "Usual", "" }, { "Strong", "2:2:0.5:1,2:3:0.5:1" }, { "Swift", "4:0:0.3:0,4:1:0.3:0,4:2:0.3:0" } },
}

local settingsByName = {}
for _, setting in ipairs(TrainingSetup.settings) do settingsByName[setting.name], setting.selectedIndex = setting, 1 end

function TrainingSetup.getValue(name)
  local setting = settingsByName[name]
  return setting[setting.selectedIndex][2]
end

-- Returns the text key of the selected choice for the given setting.
function TrainingSetup.getTextKey(name)
  local setting = settingsByName[name]
  return ("Training_%s_%s"):format(name, setting[setting.selectedIndex][1])
end

function TrainingSetup.hasTimeLimit(kind) return kind == TrainingSetup.LIMIT or kind == TrainingSetup.HITS end

-- Creates the argument for BattleManager.StartTrain. Makes the training opponent invulnerable during the countdown, except in free practice.
function TrainingSetup.buildStartCommand()
  local value = TrainingSetup.getValue
  local state, hitRules = value "state", value "blows"
  return table.concat({
    value "kind", value "time", value "partner", ATTRIBUTE_GROUP, value "level",
    state.buff or 0, hitRules.alwaysBreaks or 0, hitRules.alwaysHits or 0,
    value "kind" == TrainingSetup.FREE and 0 or INVULNERABLE_BUFF, state.attributeChanges or "",
  }, ",")
end

return TrainingSetup
