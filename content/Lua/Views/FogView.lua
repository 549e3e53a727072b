-- A haze that a level draws over its stage.
local View = require "Ui.View"

local Fog = View.define { layout = "Fog" }

function Fog:open()
  self:fadeIn()
end

return Fog
