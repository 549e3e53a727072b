-- Explains mechanics that players may not expect, such as rage, when they first occur.
local View = require "Ui.View"
local Views = require "Ui.Views"

local FirstTimeHints = View.define()

local LAST_STAND_SLOT = 5 -- a slot without a button, because its skill is cast automatically
local DAYBREAK = 10700
local RAGE_TIP, LAST_STAND_TIP, DAYBREAK_TIP = 101, 102, 103 -- ids in GuideTips

local function getPreferenceKey(tip) return "Explained" .. tip end

-- Shows a hint if the player has not seen it yet and no dialogue, modal view or other hint is open.
function FirstTimeHints:explain(tip)
  if Preferences.GetInt(getPreferenceKey(tip)) == 1 or Views.isVisible("GuideTip") or Views.isVisible("Dialogue") or Views.isModal() then return end
  Views.show("GuideTip"):begin(tip)
end

function FirstTimeHints.on:HintClosed(tip) Preferences.Set(getPreferenceKey(tip), 1) end

function FirstTimeHints.on:Battle_StartAngry(role)
  if tostring(role) == tostring(GameApi.GetLocalRoleId()) then self:explain(RAGE_TIP) end
end

function FirstTimeHints.on:BattleViewSkillCD(slot)
  if slot == LAST_STAND_SLOT then self:explain(LAST_STAND_TIP) end
end

function FirstTimeHints.on:BattleViewUpdateSkillGroupPhase(_, skillId)
  if BattleHelper.GetBaseSkillId(skillId) == DAYBREAK then self:explain(DAYBREAK_TIP) end
end

return FirstTimeHints
