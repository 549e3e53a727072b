-- The result screen: outcome, grade, goals, statistics and items.
local Menu = require "Ui.Menu"
local Catalog = require "App.Catalog"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Result = View.define { layout = "Result" }

local GRADES = { "A", "S", "SS", "SSS" }
local NO_BREAK_SPACE = "\194\160" -- prevents line breaks
local COUNTERS = { "damage", "hits", "criticals", "hitsTaken", "rebirths" }

local function formatPercent(perMille) return math.floor(perMille / 10) .. " %" end

-- Maps each goal type to the functions that format the goal's target and the achieved value.
local goalKinds = {
  { limit = Text.formatNumber, value = Text.formatNumber },
  { limit = function(seconds) return Text.formatTime(seconds * 1000) end, value = Text.formatTime },
  { limit = Text.formatNumber, value = Text.formatNumber },
  { limit = Text.formatNumber, value = Text.formatNumber },
  { limit = formatPercent, value = formatPercent },
}

function Result:present(result)
  local isWon = result.outcome == "Win"
  self.drops, self.note = result.drops, result.note
  self:setText("Panel/Heading", Text.get("Result_" .. result.outcome))
  self:setText("Panel/Place", result.place)
  self:getImage("Panel/Medal/Face/Picture").Sprite = Catalog.loadFace(result.job, result.token)
  self:find("Panel/Medal/Glow").Active = isWon
  self:setText("Panel/Medal/Grade", isWon and GRADES[math.min(result.grade, #GRADES)] or "")
  for _, goal in ipairs(result.goals) do self:addGoal(goal, isWon) end
  self:addCounter("time"):setText("Value", Text.formatTime(result.time))
  for _, name in ipairs(COUNTERS) do
    self:addCounter(name):find("Value"):Add(JumpingNumberTextComponent):Change(0, result[name], 0.8)
  end
  self:listDrops()

  self.menu = Menu.new()
  self.menu.isHorizontal = true
  self.menu:add(self:find("Panel/Leave"), Session.showTitle)
  self.menu:add(self:find("Panel/Again"), function() Session.play(result.token) end)
  self:fadeIn()
  self:popIn("Panel")
  self:popIn("Panel/Medal/Grade", 2.5)
end

function Result:addGoal(goal, isWon)
  local kind = goalKinds[goal.kind]
  if not kind then return end -- other types are only reported to the server
  local row = self:addCopy("Panel/Goals/Goal")
  row:setText("Text", Text.find("Goal_" .. goal.kind .. "_" .. goal.limit) or Text.get("Goal_" .. goal.kind, kind.limit(goal.limit)))
  row:setText("Value", kind.value(goal.value))
  row:find("Lit").Active = isWon and goal.isMet
end

function Result:addCounter(name)
  local counter = self:addCopy("Panel/Counters/Counter")
  counter:setText("Text", Text.get("Counter_" .. name))
  return counter
end

-- Lists the picked-up items. Lines break only after a separator, never within a name.
function Result:listDrops()
  local names = {}
  for i, drop in ipairs(self.drops) do names[i] = Text.get("Battle_PickUp", drop.name, drop.count) end
  local list = table.concat(names, "   ·\n"):gsub(" ", NO_BREAK_SPACE):gsub("\n", "   ")
  self:setText("Panel/Drops", #names > 0 and list or self.note or Text.get("Result_NoDrops"))
end

Result.on.ItemPickedUp = Result.listDrops

function Result:back()
  Session.showTitle()
end

return Result
