-- Shows the bosses of a Dragon Conference battle and the remaining time of the current round.
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"
local json = require "cjson"

local Conference = View.define { layout = "Conference" }

local MAX_CHAMPIONS = 3

-- Shows the icons of the bosses in the JSON array "champions". Item2 of each entry is the config id of the boss.
function Conference:begin(champions)
  champions, self.round = json.decode(champions), 0
  for i = 1, MAX_CHAMPIONS do
    self:find("Ladder/Card" .. i).Active = champions[i] ~= nil
    if champions[i] then self:getImage("Ladder/Card" .. i .. "/Picture").Sprite = GameApi.LoadMonsterIcon(champions[i].Item2) end
  end
  Conference.champion = #champions > 0 and champions[#champions].Item2 or 0
end

-- Crosses out the boss of the current round.
function Conference:crossOutChampion()
  if self.round >= 1 and self.round <= MAX_CHAMPIONS then self:popIn("Ladder/Card" .. self.round .. "/Out", 1.8) end
end

function Conference.on:ShowPvpWait()
  self:crossOutChampion()
  self.round, self.second = self.round + 1, nil
end

-- Called when the last boss is defeated. No countdown follows.
Conference.on.BattleViewShowMonsterClearTip = Conference.crossOutChampion

function Conference:update()
  self:find("Ladder").Active = Views.isVisible("BattleView") -- hidden during the victory slow motion
  local second = math.max(math.ceil((GameApi.GetTimeLimitMs() - BattleManager.Instance:GetBattlePastTime()) / 1000), 0)
  if self.round == 0 or second == self.second then return end
  self.second = second
  self:setText("Ladder/Round", Text.get("Conference_Round", self.round, Text.formatTime(second * 1000)))
end

return Conference
