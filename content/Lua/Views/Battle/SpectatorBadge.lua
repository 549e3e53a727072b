-- Shows a badge instead of the battle controls while the player watches a replay or a live battle.
local Text = require "Ui.Text"
local View = require "Ui.View"

local SpectatorBadge = View.define()

local CONTROLS = "Stick BtnAuto BtnAttack BtnSkill1 BtnSkill2 BtnSkill3 BtnSkill4 BtnDodge BtnItem"

function SpectatorBadge:open()
  for control in CONTROLS:gmatch("%S+") do self:find(control).Active = false end
  self:find("Badge").Active = true
  self:setText("Badge/Text", Text.get("Battle_Replay"))
end

function SpectatorBadge.on:UpdateWatchNum(count)
  self:setText("Badge/Text", Text.get("Battle_Live", count))
end

return SpectatorBadge
