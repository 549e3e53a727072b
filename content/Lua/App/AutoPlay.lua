-- With --auto nobody is at the keys: a view that a level waits for has a function "answer", which is called in the player's place.
local Views = require "Ui.Views"

local AutoPlay = {}

local IDLE_FRAMES = 45 -- frames, so that every steady run answers in the same step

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
