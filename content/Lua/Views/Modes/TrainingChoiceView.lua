-- Lets the player choose the training options, such as the type of training and the opponent.
local TrainingSetup = require "App.TrainingSetup"
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Choice = View.define { layout = "TrainingChoice", isModal = true }

function Choice:open()
  self.menu, self.rows = Menu.new(), {}
  for _, setting in ipairs(TrainingSetup.settings) do
    local row = self:addCopy("Panel/Rows/Row")
    row.root.Name, self.rows[setting.name] = setting.name, row
    row:setText("Text", Text.get("Training_" .. setting.name))
    self.menu:addSelector(row.root, function(direction)
      setting.selectedIndex = Menu.wrapIndex(setting.selectedIndex, direction, #setting)
      self:refresh()
    end)
  end
  self.menu:add(self:find("Panel/Begin"), function() self:startTraining() end)
  self.menu:add(self:find("Panel/Leave"), function() BattleManager.Instance:FlowGiveUp() end)
  self.menu:select(#TrainingSetup.settings + 1)
  self:fadeIn()
  self:popIn("Panel", 0.95)
end

function Choice:begin(isPractising)
  self.isPractising = isPractising
  self:refresh()
end

function Choice:refresh()
  local kind = TrainingSetup.getValue "kind"
  for name, row in pairs(self.rows) do row:setText("Value", Text.get(TrainingSetup.getTextKey(name))) end
  self.rows.time.root:Get(UiGroup).Alpha = TrainingSetup.hasTimeLimit(kind) and 1 or 0.4
  self:setText("Panel/About", Text.get(TrainingSetup.getTextKey "kind" .. "_About"))
  self:setText("Panel/Begin/Text", Text.get(self.isPractising and kind == TrainingSetup.FREE and "Training_Add" or "Training_Begin"))
end

function Choice:startTraining()
  self:back()
  Views.notify("StartTraining")
end

function Choice:back()
  Views.close("TrainingChoice")
end

Choice.onAutoPlay = Choice.startTraining

return Choice
