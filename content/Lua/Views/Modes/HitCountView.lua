-- Counts every loss of HP that the partner of a training suffers, and adds the count to the result.
local View = require "Ui.View"

local HitCount = View.define { layout = "HitCount" }

function HitCount:open()
  self.hits = 0
  self:pop()
end

function HitCount.on:UpdateMonsterTotalHurt()
  self.hits = self.hits + 1
  self:write("Count", tostring(self.hits))
  self:pop("Count", 1.3)
end

function HitCount.on:TrainingMeasured(result)
  result.hits = self.hits
  self:pop("Count", 2.2)
end

return HitCount
