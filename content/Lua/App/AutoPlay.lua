-- With --auto nobody is at the keys: a view that a level waits for has a function "answer", which is called in the player's place.
local Views = require "Ui.Views"

local AutoPlay = {}

local PATIENCE = 45 -- frames, so that every steady run answers in the same step

local function wait(view)
  if not view.answer then return end
  view.unanswered = (view.unanswered or 0) + 1
  if view.unanswered < PATIENCE then return end
  view.unanswered = 0
  view:answer()
end

function AutoPlay.update()
  Views.eachShown(wait)
end

return AutoPlay
