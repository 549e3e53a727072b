-- Covers the battle with fog. Levels can show and hide it.
local View = require "Ui.View"

local Fog = View.define { layout = "Fog" }

function Fog:open()
  self:fadeIn()
end

-- Fades the fog together with the battle controls, because a skill that does this also darkens the scene.
function Fog.on:SkillActionUIAlphe(_, alpha) self.root:Get(UiGroup).Alpha = alpha end

return Fog
