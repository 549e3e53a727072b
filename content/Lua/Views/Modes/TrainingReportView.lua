-- Shows the results of a training session: totals, and the damage of each skill.
local TrainingSetup = require "App.TrainingSetup"
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"
local json = require "cjson"

local Report = View.define { layout = "TrainingReport", isModal = true }

local MAX_ROWS = 7
local HEADINGS = { [TrainingSetup.FREE] = "Free", [TrainingSetup.LIMIT] = "Limit", [TrainingSetup.COUNT] = "Count", [TrainingSetup.HITS] = "Hits" }

-- Returns the damage and number of casts of each skill, sorted by damage. The attacks of a combo share a name and count as one skill.
local function sumDamageBySkill(data)
  local rows, rowsByName = {}, {}
  local function getRow(id)
    local name = GameApi.GetSkillNameKey(id) or "Training_Other"
    if not rowsByName[name] then
      rowsByName[name] = { name = name, id = id, damage = 0, casts = 0 }
      table.insert(rows, rowsByName[name])
    end
    return rowsByName[name]
  end
  for _, monster in ipairs(data.MonsterData) do
    for _, hurt in ipairs(monster.m_HurtList) do
      local row = getRow(hurt.SkillId)
      row.damage = row.damage + hurt.Damage
    end
  end
  for _, cast in ipairs(data.SelfSkillFreeData) do
    local row = getRow(cast.Item1)
    row.casts = row.casts + cast.Item2
  end
  table.sort(rows, function(a, b) return a.damage > b.damage end)
  return rows
end

-- Shows a report. "result" has the field "time" (in ms) and the optional fields "hits" and "isRunning".
function Report:present(result)
  local manager = BattleManager.Instance
  local data = json.decode(manager:GetTrainStatisticData())
  local total, perSecond = manager:GetAccMonsterTotalHurt():match("(%d+)|(%d+)")
  total = tonumber(total)
  self:setText("Panel/Heading", Text.get("Training_kind_" .. HEADINGS[data.TrainType]):upper())
  self:setText("Panel/Note", Text.get(data.IsReviseAttr == 1 and "Training_Aided" or "Training_Unaided"))
  if result.hits then self:addCounter("hits", result.hits) end
  self:addCounter("time", Text.get("Training_Seconds", (data.TrainType == TrainingSetup.COUNT and data.CountTime or result.time) / 1000))
  self:addCounter("damage", Text.formatNumber(total))
  self:addCounter("perSecond", Text.formatNumber(total > 0 and perSecond or 0))
  self:listSkills(sumDamageBySkill(data), total)

  self.menu = Menu.new()
  self.menu.isHorizontal = true
  self.menu:add(self:find("Panel/Choose"), function()
    self:back()
    Views.show("TrainingChoice"):begin(result.isRunning)
  end)
  self.menu:add(self:find("Panel/Again"), function()
    self:back()
    if not result.isRunning then Views.notify("StartTraining") end
  end)
  self:setText("Panel/Again/Text", Text.get(result.isRunning and "Pause_Resume" or "Result_Again"))
  self.menu:select(2)
  self:fadeIn()
  self:popIn("Panel")
end

function Report:addCounter(name, value)
  local counter = self:addCopy("Panel/Counters/Counter")
  counter:setText("Text", Text.get("Counter_" .. name))
  counter:setText("Value", tostring(value))
end

-- Lists the skills that dealt the most damage. The last row is the total of all other damage.
function Report:listSkills(rows, total)
  local otherDamage = total
  for i = 1, math.min(#rows, MAX_ROWS - 1) do
    if rows[i].damage > 0 and rows[i].name ~= "Training_Other" then
      self:addSkill(rows[i], total)
      otherDamage = otherDamage - rows[i].damage
    end
  end
  if otherDamage > 0 then self:addSkill({ name = "Training_Other", damage = otherDamage, casts = 0 }, total) end
  self:find("Panel/Nothing").Active = total == 0
end

function Report:addSkill(skill, total)
  local row, icon, fraction = self:addCopy("Panel/Skills/Skill"), skill.id and GameApi.LoadSkillIcon(skill.id), skill.damage / math.max(total, skill.damage)
  row:getImage("Icon").Sprite, row:find("Icon").Active = icon, icon ~= nil
  row:setText("Text", Text.get(skill.name))
  row:setText("Casts", skill.casts > 0 and "×" .. skill.casts or "")
  row:getImage("Share/Fill").FillAmount = fraction
  row:setText("Percent", math.floor(fraction * 100 + 0.5) .. " %")
  row:setText("Value", Text.formatNumber(skill.damage))
end

function Report:back()
  Views.close("TrainingReport")
end

-- In auto-play mode, leaves the battle after the first report. Otherwise, the training would repeat forever.
function Report:onAutoPlay()
  self:back()
  BattleManager.Instance:FlowGiveUp()
end

return Report
