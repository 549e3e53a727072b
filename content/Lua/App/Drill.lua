-- What the player has chosen to train, and how the battle is told of it. The choice lasts while the program runs.
local Drill = {
  FREE = 0, LIMIT = 1, COUNT = 2, HITS = 3,
  WAIT = 4000, -- ms, as the battle counts down before a timed training
}

local ATTRIBUTES = 1 -- the partners' rows in MonsterUnitAttrsConfig
local WAITING, STEADFAST = 1071, 1072 -- buffs

-- The text of an answer is Training_<question>_<its name>. Changes of attributes are "main type:sub type:value:kind of addition".
Drill.questions = {
  { name = "kind", { "Limit", Drill.LIMIT }, { "Count", Drill.COUNT }, { "Hits", Drill.HITS }, { "Free", Drill.FREE } },
  { name = "time", { "15", 15000 }, { "30", 30000 }, { "60", 60000 } },
  { name = "partner", { "StrawMan", 1501 }, { "Lancer", 1005 }, { "Elder", 1006 }, { "OldCap", 1401 } },
  { name = "level", { "Sturdy", 10 }, { "Tireless", 30 }, { "Frail", 1 } },
  { name = "state", { "Fresh", {} }, { "Wounded", { change = "2:0:0.3:1" } },
    { "Armoured", { change = "2:4:2:1,2:5:2:1" } }, { "Steadfast", { buff = STEADFAST } } },
  { name = "blows", { "Usual", {} }, { "Sure", { hits = 1 } }, { "Breaking", { hits = 1, breaks = 1 } } },
  { name = "hero", { "Usual", "" }, { "Strong", "2:2:0.5:1,2:3:0.5:1" }, { "Swift", "4:0:0.3:0,4:1:0.3:0,4:2:0.3:0" } },
}

local named = {}
for _, question in ipairs(Drill.questions) do named[question.name], question.chosen = question, 1 end

function Drill.value(name)
  local question = named[name]
  return question[question.chosen][2]
end

-- The language key of the chosen answer.
function Drill.key(name)
  local question = named[name]
  return ("Training_%s_%s"):format(name, question[question.chosen][1])
end

function Drill.hasLimit(kind) return kind == Drill.LIMIT or kind == Drill.HITS end

-- As StartTrain takes it. Nothing can touch the partner of a timed training before the clock runs.
function Drill.describe()
  local value = Drill.value
  local state, blows = value "state", value "blows"
  return table.concat({
    value "kind", value "time", value "partner", ATTRIBUTES, value "level",
    state.buff or 0, blows.breaks or 0, blows.hits or 0, value "kind" == Drill.FREE and 0 or WAITING, state.change or "",
  }, ",")
end

return Drill
