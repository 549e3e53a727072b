-- Fades the screen to black and back while the heroes move to another room.
local View = require "Ui.View"
local Views = require "Ui.Views"

local ScreenFade = View.define { layout = "ScreenFade" }

function ScreenFade:fade(seconds, alpha)
  local group = self.root:Get(UiGroup)
  Tweens.Stop(group)
  return Tweens.Fade(group, alpha, seconds):SetEase(Ease.Linear)
end

ScreenFade.on.BattleTransitions = ScreenFade.fade

function ScreenFade.on:BattleEndTransitions()
  self:fade(0.15, 0):OnComplete(function() Views.close("ScreenFade") end)
end

return ScreenFade
