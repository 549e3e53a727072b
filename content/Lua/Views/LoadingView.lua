-- Covers the way into a battle: how far each fighter is, or why it cannot be gone.
local Menu = require "Ui.Menu"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Loading = View.define { layout = "Loading" }

local OWN = "own" -- the bar of this machine, until the server reports by role

function Loading:open()
  self.bars, self.glow = {}, self:find("Glow"):Get(UiGroup)
  self.leaving = Menu.new()
  self.leaving:add(self:find("Cancel"), Session.showTitle)
  self.leaving:choose(nil)
end

function Loading:begin(place)
  self.isLighting = false
  self:write("Place", place)
  self:write("State", Text.get("Loading_Connecting"))
  self:write("Advice", Text.withKeys(Text.get("Loading_Advice" .. RandomSource.Int(1, 4))))
  self:showProgress(OWN, "", 0)
end

-- Only now does the confirming key leave: whoever presses it twice at the title wants to play.
function Loading:fail(place, reason)
  self.menu = self.leaving
  self.menu:choose(1)
  self:write("Place", place)
  self:write("State", Text.get(reason))
  self:write("Cancel/Text", Text.get("Result_Leave"))
end

function Loading:showProgress(key, name, percent)
  local bar = self.bars[key] or self:copy("Fighters/Fighter")
  self.bars[key] = bar
  bar.percent = math.max(bar.percent or 0, percent)
  bar:write("Name", name)
  bar:write("Share", bar.percent .. " %")
  bar:picture("Fill").FillAmount = bar.percent / 100
end

function Loading.on:EnterGameBattle()
  self.isLighting = true
  self:write("State", Text.get("Loading_Lighting"))
end

function Loading.on:SetLoadProgress(percent)
  self:showProgress(OWN, "", percent)
  if percent < 100 or not BattleManager.Instance:IsMultiPlayer() then return end
  self:write("State", Text.get(Session.isOnlooker() and "Loading_CatchingUp" or "Loading_Partner"))
end

function Loading.on:UpdateFigherLoadingProgress(roleId, percent)
  if self.bars[OWN] then self.bars[OWN].root.Active = false end
  self:showProgress(roleId, Content.GetPlayerName(roleId) or "", percent)
  if not self.isLighting then self:write("State", Text.get("Loading_Partner")) end
end

function Loading:update()
  self.glow.Alpha = 0.6 + 0.25 * math.sin(Clock.RealNow * 3)
end

function Loading:back()
  Session.showTitle()
end

return Loading
