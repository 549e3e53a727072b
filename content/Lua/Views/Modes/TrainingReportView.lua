-- What a training has measured: its totals, and the share of each skill.
local Drill = require "App.Drill"
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"
local json = require "cjson"

local Report = View.define { layout = "TrainingReport", isModal = true }

local MOST_ROWS = 7
local HEADINGS = { [Drill.FREE] = "Free", [Drill.LIMIT] = "Limit", [Drill.COUNT] = "Count", [Drill.HITS] = "Hits" }

-- One row for each name, the strongest first: the blows of a chain are skills of their own.
local function sumSkills(data)
  local rows, named = {}, {}
  local function rowOf(id)
    local name = Content.GetSkillNameKey(id) or "Training_Other"
    if not named[name] then
      named[name] = { name = name, id = id, damage = 0, casts = 0 }
      table.insert(rows, named[name])
    end
    return named[name]
  end
  for _, monster in ipairs(data.MonsterData) do
    for _, hurt in ipairs(monster.m_HurtList) do
      local row = rowOf(hurt.SkillId)
      row.damage = row.damage + hurt.Damage
    end
  end
  for _, cast in ipairs(data.SelfSkillFreeData) do
    local row = rowOf(cast.Item1)
    row.casts = row.casts + cast.Item2
  end
  table.sort(rows, function(a, b) return a.damage > b.damage end)
  return rows
end

-- "result" has the time, perhaps the hits, and whether the training goes on.
function Report:present(result)
  local manager = BattleManager.Instance
  local data = json.decode(manager:GetTrainStatisticData())
  local total, perSecond = manager:GetAccMonsterTotalHurt():match("(%d+)|(%d+)")
  total = tonumber(total)
  self:write("Panel/Heading", Text.get("Training_kind_" .. HEADINGS[data.TrainType]):upper())
  self:write("Panel/Note", Text.get(data.IsReviseAttr == 1 and "Training_Aided" or "Training_Unaided"))
  if result.hits then self:addCounter("hits", result.hits) end
  self:addCounter("time", Text.get("Training_Seconds", (data.TrainType == Drill.COUNT and data.CountTime or result.time) / 1000))
  self:addCounter("damage", Text.number(total))
  self:addCounter("perSecond", Text.number(total > 0 and perSecond or 0))
  self:listSkills(sumSkills(data), total)

  self.menu = Menu.new()
  self.menu.isRow = true
  self.menu:add(self:find("Panel/Choose"), function()
    self:back()
    Views.show("TrainingChoice"):ask(result.isRunning)
  end)
  self.menu:add(self:find("Panel/Again"), function()
    self:back()
    if not result.isRunning then Views.tell("BeginTraining") end
  end)
  self:write("Panel/Again/Text", Text.get(result.isRunning and "Pause_Resume" or "Result_Again"))
  self.menu:choose(2)
  self:fadeIn()
  self:pop("Panel")
end

function Report:addCounter(name, value)
  local counter = self:copy("Panel/Counters/Counter")
  counter:write("Text", Text.get("Counter_" .. name))
  counter:write("Value", tostring(value))
end

-- The last row takes the rest: weaker skills, and the blow that felled a partner, which the battle books to no skill.
function Report:listSkills(rows, total)
  local rest = total
  for i = 1, math.min(#rows, MOST_ROWS - 1) do
    if rows[i].damage > 0 and rows[i].name ~= "Training_Other" then
      self:addSkill(rows[i], total)
      rest = rest - rows[i].damage
    end
  end
  if rest > 0 then self:addSkill({ name = "Training_Other", damage = rest, casts = 0 }, total) end
  self:find("Panel/Nothing").Active = total == 0
end

function Report:addSkill(skill, total)
  local row, icon, share = self:copy("Panel/Skills/Skill"), skill.id and Content.LoadSkillIcon(skill.id), skill.damage / math.max(total, skill.damage)
  row:picture("Icon").Sprite, row:find("Icon").Active = icon, icon ~= nil
  row:write("Text", Text.get(skill.name))
  row:write("Casts", skill.casts > 0 and "×" .. skill.casts or "")
  row:picture("Share/Fill").FillAmount = share
  row:write("Percent", math.floor(share * 100 + 0.5) .. " %")
  row:write("Value", Text.number(skill.damage))
end

function Report:back()
  Views.close("TrainingReport")
end

-- Nobody wins a training: with --auto one is enough.
function Report:answer()
  self:back()
  BattleManager.Instance:FlowGiveUp()
end

return Report
