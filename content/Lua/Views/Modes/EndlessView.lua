-- Shows the current depth of an endless battle, the remaining time, and the greed points that the player has collected.
local Greed = require "App.Greed"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Endless = View.define { layout = "Endless" }

local URGENT_SECONDS = 10
local NORMAL_COLOR, URGENT_COLOR = Color.FromRgb(0xFFF1D6), Color.FromRgb(0xFF6F61)

function Endless:open()
  self.manager, self.clock = BattleManager.Instance, self:getLabel("Slate/Clock")
  self:showGreed()
end

function Endless:showGreed()
  self:setText("Slate/Chest", Greed.getChestName())
  self:setText("Slate/Greed", Greed.value .. " / " .. Greed.getGradeLimit())
  self:getImage("Slate/Bar/Fill").FillAmount = Greed.value / Greed.getGradeLimit()
end

-- Called when a stage starts or is cleared. "clearedDepths" is the number of stages that have been cleared so far.
function Endless.on:UpdatePassPhase(clearedDepths)
  if clearedDepths > Greed.clearedDepths then
    Greed.setClearedDepths(clearedDepths)
    self:popIn("Slate/Greed", 1.6)
  else
    self:setText("Slate/Heading", Text.get("Endless_Depth", clearedDepths + 1))
    self:popIn("Slate/Heading", 1.6)
  end
  self:showGreed()
end

function Endless:update()
  local second = math.max(math.ceil(self.manager:GetGreedIntervalTime() - self.manager:GetEndlessBattleTime() / 1000), 0)
  if second == self.second then return end
  self.second, self.clock.Text, self.clock.Color = second, Text.formatTime(second * 1000), second <= URGENT_SECONDS and URGENT_COLOR or NORMAL_COLOR
  if second <= URGENT_SECONDS then self:popIn("Slate/Clock", 1.3) end
end

return Endless
