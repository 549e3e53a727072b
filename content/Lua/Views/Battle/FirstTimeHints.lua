-- Explains what happens without the player's doing, when it first does.
local View = require "Ui.View"
local Views = require "Ui.Views"

local FirstTimeHints = View.define()

local LAST_STAND_SLOT = 5 -- the slot without a button: its skill casts itself
local RAGE_TIP, LAST_STAND_TIP = 101, 102 -- guide tips

local function getPreferenceKey(tip) return "Explained" .. tip end

-- What the level has to say comes first, also in the middle of a tip; then there will be another time for it.
function FirstTimeHints:explain(tip)
  if Preferences.GetInt(getPreferenceKey(tip)) == 1 or Views.isVisible("GuideTip") or Views.isVisible("Dialogue") then return end
  Views.show("GuideTip"):begin(tip)
end

function FirstTimeHints.on:HintClosed(tip) Preferences.Set(getPreferenceKey(tip), 1) end

function FirstTimeHints.on:Battle_StartAngry(role)
  if tostring(role) == tostring(Content.GetLocalRoleId()) then self:explain(RAGE_TIP) end
end

function FirstTimeHints.on:BattleViewSkillCD(slot)
  if slot == LAST_STAND_SLOT then self:explain(LAST_STAND_TIP) end
end

return FirstTimeHints
