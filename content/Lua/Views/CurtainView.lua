-- Darkens the picture while the heroes change rooms.
local View = require "Ui.View"
local Views = require "Ui.Views"

local Curtain = View.define { layout = "Curtain" }

function Curtain:fade(seconds, alpha)
  local group = self.root:Get(Group)
  Tweens.Stop(group)
  return Tweens.Fade(group, alpha, seconds):By(Ease.Line)
end

Curtain.on.BattleTransitions = Curtain.fade

function Curtain.on:BattleEndTransitions()
  self:fade(0.15, 0):WhenDone(function() Views.close("Curtain") end)
end

return Curtain
