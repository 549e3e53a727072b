-- Explains what happens without the player's doing, when it first does.
local View = require "Ui.View"
local Views = require "Ui.Views"

local Hints = View.define()

local LAST_STAND = 5 -- the slot without a button: its skill casts itself
local RAGE, LAST_LIGHT = 101, 102 -- guide tips

local function keyOf(tip) return "Explained" .. tip end

-- What the level has to say comes first, also in the middle of a tip; then there will be another time for it.
function Hints:explain(tip)
  if Preferences.GetInt(keyOf(tip)) == 1 or Views.isShown("GuideTip") or Views.isShown("Dialogue") then return end
  Views.show("GuideTip"):begin(tip)
end

function Hints.on:HintRead(tip) Preferences.Set(keyOf(tip), 1) end

function Hints.on:Battle_StartAngry(role)
  if tostring(role) == tostring(Content.GetLocalRoleId()) then self:explain(RAGE) end
end

function Hints.on:BattleViewSkillCD(slot)
  if slot == LAST_STAND then self:explain(LAST_LIGHT) end
end

return Hints
