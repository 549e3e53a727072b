-- Asks a defeated player whether to use an item to revive.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Rebirth = View.define { layout = "Rebirth", isModal = true }

local VIEW_NAME = "RevivePopView"
local SOLO_TIME = 10000 -- ms; equal to the battle's countdown for a single player
local UPPER_BUTTON, SINGLE_BUTTON, LOWER_BUTTON = Vec2(0, 96), Vec2(0, 65), Vec2(0, 34) -- positions of the buttons, with both visible or only one
local COMMAND_DELAY = 1000 -- ms; a rebirth requested later than this would reach the battle after its end
local REAPPEAR_DELAY = 0.7 -- seconds

function Rebirth:open()
  Views.close("RebirthButton")
  self.timeBar, self.seconds = self:getImage("Panel/Time/Left"), self:getLabel("Panel/Time/Seconds")
  self:refreshButtons()
  self:fadeIn()
  self:popIn("Panel")
end

-- Hides the panel while another menu is open, such as a dialogue, and for a moment afterwards. Otherwise, a key press meant for that menu could use a revive.
-- If no hero is alive, the panel covers the gift menu of endless battles, because the players must revive before they can choose a gift.
function Rebirth:updateVisibility()
  local isNobodyAlive = self.soloEndTime or Session.battle.defeatAt
  if Views.isOtherMenuOpen(VIEW_NAME, isNobodyAlive and "ConfirmNextStepsView") then self.hiddenUntil = Clock.RealTime + REAPPEAR_DELAY end
  local isShown = not self.hiddenUntil or Clock.RealTime >= self.hiddenUntil
  self.root.Active, self.menu = isShown, isShown and self.buttons or nil
end

-- Shows only the available buttons. Called every frame, because another player may use the last revive at any time.
function Rebirth:refreshButtons()
  local coins, rebirths = BattleManager.Instance:GetRebirthCoinNum(), BattleManager.Instance:GetLevelRebornLeftCount()
  local canDecline = not Session.battle.defeatAt
  if coins == self.coins and rebirths == self.rebirths and canDecline == self.canDecline then return end
  self.coins, self.rebirths, self.canRebirth, self.canDecline = coins, rebirths, coins > 0 and rebirths > 0, canDecline
  self:setText("Panel/Coins", Text.get("Rebirth_Coins", coins, rebirths))
  for _, pointerEvents in ipairs(self.root:GetAll(PointerEvents, true)) do pointerEvents:Clear() end
  local wasDeclineSelected = self.buttons and self.buttons.selectedIndex > 1
  self.buttons = Menu.new()
  local rebirthButton, declineButton = self:find("Panel/Rise"), self:find("Panel/Refuse")
  rebirthButton.Active, declineButton.Active = self.canRebirth, canDecline
  rebirthButton:Get(LayoutBox).Offset = canDecline and UPPER_BUTTON or SINGLE_BUTTON
  declineButton:Get(LayoutBox).Offset = self.canRebirth and LOWER_BUTTON or SINGLE_BUTTON
  if self.canRebirth then self.buttons:add(rebirthButton, function() self:rebirth() end) end
  if canDecline then self.buttons:add(declineButton, function() self:decline() end) end
  if wasDeclineSelected then self.buttons:select(#self.buttons.entries) end
  Ui.DelayInput(self.root) -- the player may have meant a button that has just moved or disappeared
  self:updateVisibility()
end

-- Requests the revival of the player's hero. The panel stays open until the battle confirms the revival.
function Rebirth:rebirth()
  BattleManager.Instance:RebirthPlayer(Session.getRoleId())
end

-- Closes the panel. In multiplayer battles, a button for reopening it stays visible.
function Rebirth:closePanel()
  Views.close(VIEW_NAME)
  if not self.soloEndTime then Views.show("RebirthButton") end
end

function Rebirth:decline()
  self:closePanel()
  BattleManager.Instance:CancelRebirth()
end

function Rebirth:onAutoPlay()
  if self.canRebirth then self:rebirth() else self:decline() end
end

function Rebirth.on:ShowRevivePopView(isSolo)
  self.soloEndTime = isSolo and BattleManager.Instance:GetBattleTime() + SOLO_TIME or nil
  self:setText("Panel/Refuse/Text", Text.get(isSolo and "Menu_GiveUp" or "Rebirth_Watch"))
end

function Rebirth.on:Battle_HeroRebirth(roleId)
  if tostring(roleId) == tostring(Session.getRoleId()) then Views.close(VIEW_NAME) end
end

-- Updates the countdown and returns whether there is still time to request a revival. There is no time limit while other players are fighting.
function Rebirth:updateCountdown()
  local endTime, now = self.soloEndTime or Session.battle.defeatAt, BattleManager.Instance:GetBattleTime()
  if endTime ~= self.endTime then self.endTime, self.duration = endTime, endTime and endTime - now end
  self.timeBar.FillAmount = endTime and (endTime - now) / self.duration or 1
  self.seconds.Text = endTime and tostring(math.ceil((endTime - now) / 1000)) or ""
  return not endTime or endTime - now > COMMAND_DELAY
end

function Rebirth:update()
  self:refreshButtons()
  self:updateVisibility()
  if not self:updateCountdown() or not self.canRebirth and not self.canDecline then self:closePanel() end
end

return Rebirth
