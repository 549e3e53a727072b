-- Shows the vote for a buff in 3v3 battles. Waiting players vote by tapping a button repeatedly, and the team with more taps gets the buff.
local Keys = require "App.Keys"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Support = View.define { layout = "Support" }

local RED_CAMP = 0
local NO_WINNER, RED_WON = 0, 1
local CHEER_WIDTH = 104

local function now() return BattleManager.Instance:GetBattleTime() end

function Support:open()
  local cheer = self:find("Panel/Cheer")
  if Session.isSpectator() then -- spectators of replays and live battles cannot vote
    local panel = self:find("Panel"):Get(LayoutBox)
    cheer.Active, panel.Size = false, Vec2(panel.Size.X - CHEER_WIDTH, panel.Size.Y)
    return
  end
  cheer:Get(Button).Key = Keys.getKey("attack")
  cheer:Get(PointerEvents).Down:Add(function() self:cheer() end)
  self:setText("Panel/Cheer/Cap/Letter", Keys.getLabel("attack"))
end

function Support:begin(buffId, ms, camp)
  self.buff, self.isRed = Text.get(GameApi.GetBuffNameKey(buffId) or "Item_Unknown"), camp == RED_CAMP
  local icon = GameApi.LoadBuffIcon(buffId, 0)
  self:getImage("Panel/Icon").Sprite, self:find("Panel/Icon").Active = icon, icon ~= nil
  self:showLead(0)
  self:setStage("Support_Offer", ms)
  self:popIn("Panel")
end

-- Starts a stage of the vote. "key" is the text key of the message. "ms" is the duration, or nil if there is no time limit.
function Support:setStage(key, ms)
  self.key, self.endsAt, self.second, self.isVoting = key, ms and now() + ms, nil, key == "Support_Vote"
  self:find("Panel/Cheer"):Get(UiGroup).Alpha = self.isVoting and 1 or 0.4
  if not ms then self:setText("Panel/Text", Text.get(key, self.buff)) end
end

-- Shows which team is ahead in the vote. "red" is the lead of the red team, from -1 (blue has won) to 1 (red has won).
function Support:showLead(red)
  self:getImage("Panel/Rope/Fill").FillAmount = 0.5 + (self.isRed and red or -red) / 2
end

function Support:cheer()
  if not self.isVoting then return end
  BattleManager.Instance:GroupPvpSupport()
  self:popIn("Panel/Cheer", 1.15)
end

Support.onAutoPlay = Support.cheer
Support.on.GetOtherSupport = Support.showLead

function Support.on:StartSupportBuff(ms) self:setStage(Session.isSpectator() and "Support_Running" or "Support_Vote", ms) end

function Support.on:SnatchBuffResult(result)
  self:setStage(result == NO_WINNER and "Support_Nobody" or (result == RED_WON) == self.isRed and "Support_Ours" or "Support_Theirs")
end

function Support:update()
  local second = self.endsAt and math.max(math.floor((self.endsAt - now()) / 1000), 0)
  if not second or second == self.second then return end
  self.second = second
  self:setText("Panel/Text", Text.get(self.key, self.buff, second))
end

return Support
