-- Controls the UI in place of the player if the game was started with --auto. Regularly calls the onAutoPlay method of all visible views.
local Views = require "Ui.Views"

local AutoPlay = {}

local IDLE_FRAMES = 45 -- a fixed number of frames, so that runs with a fixed frame time stay reproducible

local function updateView(view)
  if not view.onAutoPlay then return end
  view.idleFrames = (view.idleFrames or 0) + 1
  if view.idleFrames < IDLE_FRAMES then return end
  view.idleFrames = 0
  view:onAutoPlay()
end

function AutoPlay.update()
  Views.forEachVisible(updateView)
end

return AutoPlay
