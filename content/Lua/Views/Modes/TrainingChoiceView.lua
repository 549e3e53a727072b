-- Asks what is to be trained, and against whom.
local Drill = require "App.Drill"
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Choice = View.define { layout = "TrainingChoice", isModal = true }

function Choice:open()
  self.menu, self.rows = Menu.new(), {}
  for _, question in ipairs(Drill.questions) do
    local row = self:copy("Panel/Rows/Row")
    row.root.Name, self.rows[question.name] = question.name, row
    row:write("Text", Text.get("Training_" .. question.name))
    self.menu:addChooser(row.root, function(way)
      question.chosen = Menu.step(question.chosen, way, #question)
      self:showAnswers()
    end)
  end
  self.menu:add(self:find("Panel/Begin"), function() self:begin() end)
  self.menu:add(self:find("Panel/Leave"), function() BattleManager.Instance:FlowGiveUp() end)
  self.menu:choose(#Drill.questions + 1)
  self:fadeIn()
  self:pop("Panel", 0.95)
end

function Choice:ask(isPractising)
  self.isPractising = isPractising
  self:showAnswers()
end

function Choice:showAnswers()
  local kind = Drill.value "kind"
  for name, row in pairs(self.rows) do row:write("Value", Text.get(Drill.key(name))) end
  self.rows.time.root:Get(UiGroup).Alpha = Drill.hasLimit(kind) and 1 or 0.4
  self:write("Panel/About", Text.get(Drill.key "kind" .. "_About"))
  self:write("Panel/Begin/Text", Text.get(self.isPractising and kind == Drill.FREE and "Training_Add" or "Training_Begin"))
end

function Choice:begin()
  self:back()
  Views.tell("BeginTraining")
end

function Choice:back()
  Views.close("TrainingChoice")
end

Choice.answer = Choice.begin

return Choice
