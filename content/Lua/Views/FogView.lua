-- Covers the battle with haze. Levels show and hide it.
local View = require "Ui.View"

local Fog = View.define { layout = "Fog" }

function Fog:open()
  self:fadeIn()
end

return Fog
