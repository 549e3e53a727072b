-- Shows why a battle is waiting: the connection is lost, or not all heroes have reached the portal.
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Waiting = View.define { layout = "Waiting" }

local MAX_SILENCE = 1 -- seconds without a logic step; the server normally sends 30 steps per second
local MAX_FRAME_TIME = 0.1 -- seconds; longer frames count only up to this limit, because the client itself is slow

function Waiting:open()
  self.line, self.indicator = self:find("Line"), self:find("Line/Light"):Get(UiGroup)
  self.step, self.silence = 0, 0
end

-- Returns whether too much time has passed since the last simulation step arrived from the server. Must be called once per frame to measure that time.
function Waiting:isConnectionLost()
  local step = GameApi.GetElapsedSimulationMs()
  local isStalled = step > 0 and step == self.step and not self.isPaused and not BattleManager.Instance:IsSendFinishBattle()
  self.step, self.silence = step, isStalled and self.silence + math.min(Clock.RealDeltaTime, MAX_FRAME_TIME) or 0
  return self.silence > MAX_SILENCE
end

function Waiting:findReason()
  if not BattleManager.Instance:CanLocalPause() and self:isConnectionLost() then return Text.get("Waiting_Link") end
  local roleId = GameApi.FindRoleIdOfPlayerAtPortal()
  if not roleId then return nil end
  if tostring(roleId) == tostring(Session.getRoleId()) then return Text.get("Waiting_Self") end
  return Text.get("Waiting_Mate", Label.EscapeTags(GameApi.GetPlayerName(roleId) or ""))
end

function Waiting:update()
  local reason = self:findReason()
  if reason ~= self.reason then
    self.reason, self.line.Active = reason, reason ~= nil
    self:setText("Line/Text", reason or "")
  end
  if reason then self.indicator.Alpha = 0.6 + 0.4 * math.sin(Clock.RealTime * 5) end
end

function Waiting.on:PauseBattle() self.isPaused = true end
function Waiting.on:ResumeBattle() self.isPaused = false end

return Waiting
