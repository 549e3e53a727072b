-- Darkens the picture while the heroes change rooms.
local View = require "Ui.View"
local Views = require "Ui.Views"

local Curtain = View.define { layout = "Curtain" }

function Curtain:fade(seconds, alpha)
  local group = self.root:Get(UiGroup)
  Tweens.Stop(group)
  return Tweens.Fade(group, alpha, seconds):SetEase(Ease.Linear)
end

Curtain.on.BattleTransitions = Curtain.fade

function Curtain.on:BattleEndTransitions()
  self:fade(0.15, 0):OnComplete(function() Views.close("Curtain") end)
end

return Curtain
