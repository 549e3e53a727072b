-- Counts the hits on a training opponent and includes the count in the training result.
local View = require "Ui.View"

local HitCount = View.define { layout = "HitCount" }

function HitCount:open()
  self.hits = 0
  self:popIn()
end

function HitCount.on:UpdateMonsterTotalHurt()
  self.hits = self.hits + 1
  self:setText("Count", tostring(self.hits))
  self:popIn("Count", 1.3)
end

function HitCount.on:TrainingEnded(result)
  result.hits = self.hits
  self:popIn("Count", 2.2)
end

return HitCount
