-- Explains what happens without the player's doing, when it first does.
local View = require "Ui.View"
local Views = require "Ui.Views"

local Hints = View.define()

local LAST_STAND = 5 -- the slot without a button: its skill casts itself
local RAGE, LAST_LIGHT = 101, 102 -- guide tips

-- A tip that a level waits for comes first; then there will be another time for this one.
function Hints:explain(tip)
  local told = "Explained" .. tip
  if Preferences.Whole(told) == 1 or Views.isShown("GuideTip") then return end
  Preferences.Set(told, 1)
  Views.show("GuideTip"):begin(tip)
end

function Hints.on:Battle_StartAngry(role)
  if tostring(role) == tostring(Content.OwnRole()) then self:explain(RAGE) end
end

function Hints.on:BattleViewSkillCD(slot)
  if slot == LAST_STAND then self:explain(LAST_LIGHT) end
end

return Hints
