-- How a battle went: outcome, grade, goals, counters and what was found.
local Menu = require "Ui.Menu"
local Offer = require "App.Offer"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Result = View.define { layout = "Result" }

local GRADES = { "A", "S", "SS", "SSS" }
local HARD_BLANK = "\194\160" -- no line ends at it
local COUNTERS = { "damage", "hits", "criticals", "hitsTaken", "rebirths" }

local function percent(perMille) return math.floor(perMille / 10) .. " %" end

-- By the type of a rank condition: how its limit and the value that was reached are written.
local goalKinds = {
  { limit = Text.number, value = Text.number },
  { limit = function(seconds) return Text.clock(seconds * 1000) end, value = Text.clock },
  { limit = Text.number, value = Text.number },
  { limit = Text.number, value = Text.number },
  { limit = percent, value = percent },
}

function Result:present(result)
  local isWon = result.outcome == "Win"
  self.drops, self.note = result.drops, result.note
  self:write("Panel/Heading", Text.get("Result_" .. result.outcome))
  self:write("Panel/Place", result.place)
  self:picture("Panel/Medal/Face/Picture").Sprite = Offer.faceOf(result.job)
  self:find("Panel/Medal/Glow").Active = isWon
  self:write("Panel/Medal/Grade", isWon and GRADES[math.min(result.grade, #GRADES)] or "")
  for _, goal in ipairs(result.goals) do self:addGoal(goal, isWon) end
  self:addCounter("time"):write("Value", Text.clock(result.time))
  for _, name in ipairs(COUNTERS) do
    self:addCounter(name):find("Value"):Add(JumpingNumberTextComponent):Change(0, result[name], 0.8)
  end
  self:listDrops()

  self.menu = Menu.new()
  self.menu.isRow = true
  self.menu:add(self:find("Panel/Leave"), Session.showTitle)
  self.menu:add(self:find("Panel/Again"), function() Session.play(result.token) end)
  self:fadeIn()
  self:pop("Panel")
  self:pop("Panel/Medal/Grade", 2.5)
end

function Result:addGoal(goal, isWon)
  local kind = goalKinds[goal.kind]
  if not kind then return end -- the others only report a value to the server
  local row = self:copy("Panel/Goals/Goal")
  row:write("Text", Text.find("Goal_" .. goal.kind .. "_" .. goal.limit) or Text.get("Goal_" .. goal.kind, kind.limit(goal.limit)))
  row:write("Value", kind.value(goal.value))
  row:find("Lit").Active = isWon and goal.isMet
end

function Result:addCounter(name)
  local counter = self:copy("Panel/Counters/Counter")
  counter:write("Text", Text.get("Counter_" .. name))
  return counter
end

-- A line may end only after a dot, not within a find or before its dot.
function Result:listDrops()
  local names = {}
  for i, drop in ipairs(self.drops) do names[i] = Text.get("Battle_PickUp", drop.name, drop.count) end
  local list = table.concat(names, "   ·\n"):gsub(" ", HARD_BLANK):gsub("\n", "   ")
  self:write("Panel/Drops", #names > 0 and list or self.note or Text.get("Result_NoDrops"))
end

Result.on.PickedUp = Result.listDrops

function Result:back()
  Session.showTitle()
end

return Result
