-- Three against three, a player who watches cheers for a buff: a tug of war with the other side.
local Keys = require "App.Keys"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Support = View.define { layout = "Support" }

local RED_CAMP = 0
local NOBODY, RED_WON = 0, 1
local CHEER_WIDTH = 104

local function now() return BattleManager.Instance:GetBattleTime() end

function Support:open()
  local cheer = self:find("Panel/Cheer")
  if Session.isOnlooker() then -- has no vote
    local panel = self:find("Panel"):Get(LayoutBox)
    cheer.Active, panel.Size = false, Vec2(panel.Size.X - CHEER_WIDTH, panel.Size.Y)
    return
  end
  cheer:Get(Button).Key = Keys.code("attack")
  cheer:Get(PointerEvents).Down:Add(function() self:cheer() end)
  self:write("Panel/Cheer/Cap/Letter", Keys.cap("attack"))
end

function Support:offer(buffId, ms, camp)
  self.buff, self.isRed = Text.get(Content.GetBuffNameKey(buffId) or "Item_Unknown"), camp == RED_CAMP
  local icon = Content.LoadBuffIcon(buffId, 0)
  self:picture("Panel/Icon").Sprite, self:find("Panel/Icon").Active = icon, icon ~= nil
  self:showLead(0)
  self:enter("Support_Offer", ms)
  self:pop("Panel")
end

-- A stage: its text, and how long it lasts.
function Support:enter(key, ms)
  self.key, self.ends, self.second, self.isVoting = key, ms and now() + ms, nil, key == "Support_Vote"
  self:find("Panel/Cheer"):Get(UiGroup).Alpha = self.isVoting and 1 or 0.4
  if not ms then self:write("Panel/Text", Text.get(key, self.buff)) end
end

-- From -1, when blue has filled its bar, to 1, when red has.
function Support:showLead(red)
  self:picture("Panel/Rope/Fill").FillAmount = 0.5 + (self.isRed and red or -red) / 2
end

function Support:cheer()
  if not self.isVoting then return end
  BattleManager.Instance:GroupPvpSupport()
  self:pop("Panel/Cheer", 1.15)
end

Support.answer = Support.cheer
Support.on.GetOtherSupport = Support.showLead

function Support.on:StartSupportBuff(ms) self:enter(Session.isOnlooker() and "Support_Running" or "Support_Vote", ms) end

function Support.on:SnatchBuffResult(result)
  self:enter(result == NOBODY and "Support_Nobody" or (result == RED_WON) == self.isRed and "Support_Ours" or "Support_Theirs")
end

function Support:update()
  local second = self.ends and math.max(math.floor((self.ends - now()) / 1000), 0)
  if not second or second == self.second then return end
  self.second = second
  self:write("Panel/Text", Text.get(self.key, self.buff, second))
end

return Support
