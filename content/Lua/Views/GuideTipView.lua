-- Shows instructions and notifies the level when the player has followed them.
local BattlePlayers = require "App.BattlePlayers"
local Keys = require "App.Keys"
local Menu = require "Ui.Menu"
local Text = require "Ui.Text"
local Tips = require "Language.GuideTips"
local View = require "Ui.View"
local Views = require "Ui.Views"

local GuideTip = View.define { layout = "GuideTip" }

function GuideTip:open()
  self.ids = {} -- a stack; the last tip is displayed
  self.confirmMenu = Menu.new()
  self.confirmMenu:add(self:find("Panel/Next"), function() self:finish() end)
  self:setText("Panel/Next/Cap/Text", Keys.getLabel("confirm"))
end

function GuideTip:begin(id)
  if not Tips[id] then GameUtil.LogError("There is no guide tip " .. id) end
  if self.tip and self.tip.isHint then self.ids = {} end
  self.ids[#self.ids + 1] = id
  self:showTip(id)
end

function GuideTip:showTip(id)
  local tip = Tips[id] or { text = "…", completedBy = "confirm" }
  self.id, self.tip, self.idleFrames = id, tip, 0
  self.remainingSeconds = type(tip.completedBy) == "number" and tip.completedBy or nil
  self.menu = tip.completedBy == "confirm" and self.confirmMenu or nil
  self:setText("Panel/Text", Text.insertKeyNames(tip.text))
  self:find("Panel/Next").Active = self.menu ~= nil
  self:popIn("Panel")
  Views.notify("GuideActionChanged", tip.highlights or tip.completedBy)
end

-- Closes the current tip and reports it as completed. Removes the tip first, because the level may immediately show the next one.
function GuideTip:finish()
  local manager, id, tip = BattleManager.Instance, self.id, self.tip
  self:removeTip(#self.ids)
  if tip.isHint then return Views.notify("HintClosed", id) end
  manager:Pause(false)
  manager:FinishGuideTip(id)
  if tip.event then manager:SendPhaseCustomPreEvent(tip.event) end
end

function GuideTip:removeTip(index)
  local wasVisible = index == #self.ids
  table.remove(self.ids, index)
  if #self.ids == 0 then
    Views.close("GuideTip")
  elseif wasVisible then
    self:showTip(self.ids[#self.ids])
  end
end

-- Called when the level closes a tip, usually because the player has done what the tip asks for.
function GuideTip.on:HideGuideTip(finishedId)
  for index, id in ipairs(self.ids) do
    if id == finishedId then return self:removeTip(index) end
  end
end

function GuideTip:onAutoPlay()
  if self.tip.completedBy then self:finish() else BattleManager.Instance:Pause(false) end
end

function GuideTip:update()
  -- The battle view is hidden during the victory slow motion.
  if self.tip.isHint and (Views.isVisible("Dialogue") or not Views.isVisible("BattleView")) then return Views.close("GuideTip") end
  if not self.remainingSeconds or Views.isModal() then return end -- a modal view covers the tip
  self.remainingSeconds = self.remainingSeconds - Clock.RealDeltaTime
  if self.remainingSeconds <= 0 then self:finish() end
end

-- Closes the tip if the player has performed the action that the tip asks for.
function GuideTip.on:PlayerActed(action)
  if Views.isVisible("Pause") then return end
  if action == self.tip.completedBy then
    self:finish()
  elseif not self.tip.completedBy then
    BattleManager.Instance:Pause(false) -- the level script closes this tip, but it does not run while the battle is paused
  end
end

-- Closes any open hint when the countdown to the next round starts, because the two would overlap.
function GuideTip.on:ShowPvpWait()
  if self.tip.isHint then Views.close("GuideTip") end
end

-- Closes any open hint when the local player's hero dies, because what the hint describes has ended.
function GuideTip.on:Battle_HpChange(role, hp)
  if not self.tip.isHint or hp > 0 then return end
  local fighter = BattlePlayers.getAllies()[1]
  if fighter and tostring(fighter.roleId) == tostring(role) then Views.close("GuideTip") end
end

function GuideTip:close()
  Views.notify("GuideActionChanged", nil)
end

return GuideTip
