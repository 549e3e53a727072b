-- Shows short messages in front of the battle, but behind dialogs that need a response.
local Text = require "Ui.Text"
local View = require "Ui.View"

local Notices = View.define { layout = "Notices" }

local DEFAULT_SECONDS = 2.2

-- Shows a message. Replaces the previous message if it has the same text.
function Notices:showNotice(text, seconds)
  if not text or text == "" then return end
  if text == self.lastText and self.lastLine.root.IsAlive then self.lastLine.root:DestroyNow() end
  self.lastText, self.lastLine = text, self:addLine("Tips/Tip", Text.insertKeyNames(Text.get(text)), seconds or DEFAULT_SECONDS)
end

function Notices.on:ShowNormalTip(text) self:showNotice(text) end

-- Removes messages that belong to the previous battle.
function Notices.on:BattleLeft()
  local lines = self:find("Tips").Children
  for i = lines.Count - 1, 1, -1 do lines[i]:DestroyNow() end
end

function Notices.on:ShowBossTip1(text)
  self:showNotice(text, 2 * DEFAULT_SECONDS)
  self.roomAdvice = self.lastLine
end

-- Hides the room's hint once the room is cleared.
function Notices.on:BattleViewShowMonsterClearTip()
  if self.roomAdvice and self.roomAdvice.root.IsAlive then self.roomAdvice.root:DestroyNow() end
end

function Notices.on:ShowMonsterDescTip(_, text, ms) self:showNotice(text, math.max(ms / 1000, DEFAULT_SECONDS)) end
function Notices.on:ShowDropEquip(_, playerName) self:showNotice(Text.get("Notice_Found", Label.EscapeTags(playerName))) end

function Notices.on:Battle_HeroLeave(_, name)
  self:showNotice(Text.get("Notice_Left", name and Label.EscapeTags(name) or Text.get("Notice_Somebody")))
end

function Notices.on:ShowShenYuanAgainTip(isShown, name)
  if isShown then self:showNotice(Text.get("Notice_AtPortal", Label.EscapeTags(name))) end
end

function Notices.on:ShowBattleSysMechTip(_, tip)
  self:setText("Mechanism/Text", Text.get(tip or ""))
  self:popIn("Mechanism")
end

function Notices.on:HideBattleSysMechTip()
  self:find("Mechanism").Active = false
end

return Notices
