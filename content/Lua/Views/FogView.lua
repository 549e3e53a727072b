-- Covers the battle with fog. Levels can show and hide it.
local View = require "Ui.View"

local Fog = View.define { layout = "Fog" }

function Fog:open()
  self:fadeIn()
end

return Fog
