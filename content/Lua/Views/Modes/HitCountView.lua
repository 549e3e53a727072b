-- Counts the hits on a training opponent and includes the count in the training result.
local Session = require "App.Session"
local View = require "Ui.View"

local HitCount = View.define { layout = "HitCount" }

local function countLandedHits()
  return tonumber(BattleManager.Instance:GetStatisticsData():GetAttackCount(Session.getRoleId()))
end

function HitCount:open()
  self.hits, self.hitsBeforeStart = 0, countLandedHits()
  self:popIn()
end

-- Hits during the countdown do not count.
function HitCount.on:HidePvpWait() self.hitsBeforeStart = countLandedHits() end

function HitCount:update()
  local hits = countLandedHits() - self.hitsBeforeStart
  if hits == self.hits then return end
  self.hits = hits
  self:setText("Count", tostring(hits))
  self:popIn("Count", 1.3)
end

function HitCount.on:TrainingEnded(result)
  self:update()
  result.hits = self.hits
  self:popIn("Count", 2.2)
end

return HitCount
