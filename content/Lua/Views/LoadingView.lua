-- Covers the screen while a battle loads. It shows the progress of each player, or the reason for a failure.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Loading = View.define { layout = "Loading" }

local LOCAL = "own" -- key of the local progress bar, until the server reports the progress by role

function Loading:open()
  self.bars, self.glow = {}, self:find("Glow"):Get(UiGroup)
  self.cancelMenu = Menu.new()
  self.cancelMenu:add(self:find("Cancel"), Session.showTitle)
  self.cancelMenu:select(nil)
end

function Loading:begin(place)
  self.isServerReady = false
  self:setText("Place", place)
  self:setText("State", Text.get("Loading_Connecting"))
  self:setText("Advice", Text.insertKeyNames(Text.get("Loading_Advice" .. NonDeterministicRandom.Int(1, 4))))
  self:showProgress(LOCAL, "", 0)
end

-- Shows an error message. The player can then close the view with the confirm key.
function Loading:fail(place, reason)
  -- Let the confirm key activate the Cancel button only after a failure. Otherwise, a double press on the title screen would start a battle and then cancel it.
  self.menu = self.cancelMenu
  self.menu:select(1)
  self:setText("Place", place)
  self:setText("State", Text.get(reason))
  self:setText("Cancel/Text", Text.get("Result_Leave"))
end

-- Shows the progress of a player. Only the local player's own progress never decreases, because several sources report it. Another player's progress restarts if
-- somebody else takes the seat.
function Loading:showProgress(key, name, percent)
  local bar = self.bars[key] or self:addCopy("Fighters/Fighter")
  if key == LOCAL or tostring(key) == tostring(Session.getRoleId()) then percent = math.max(bar.percent or 0, percent) end
  self.bars[key], bar.percent = bar, percent
  bar:setText("Name", name)
  bar:setText("Share", percent .. " %")
  bar:getImage("Fill").FillAmount = percent / 100
end

function Loading.on:EnterGameBattle()
  self.isServerReady = true
  self:setText("State", Text.get("Loading_Lighting"))
end

function Loading.on:SetLoadProgress(percent)
  self:showProgress(LOCAL, "", percent)
  if percent < 100 or not BattleManager.Instance:IsMultiPlayer() then return end
  self:setText("State", Text.get(Session.isSpectator() and "Loading_CatchingUp" or "Loading_Partner"))
end

function Loading.on:UpdateFigherLoadingProgress(roleId, percent)
  if self.bars[LOCAL] then self.bars[LOCAL].root.Active = false end
  self:showProgress(roleId, GameApi.GetPlayerName(roleId) or "", percent)
  if not self.isServerReady then self:setText("State", Text.get("Loading_Partner")) end
end

function Loading:update()
  self.glow.Alpha = 0.6 + 0.25 * math.sin(Clock.RealTime * 3)
end

function Loading:back()
  Session.showTitle()
end

return Loading
