-- What is said in a level, line by line. The level waits for its end.
local Dialogues = require "Language.Dialogues"
local Keys = require "App.Keys"
local Menu = require "Ui.Menu"
local Offer = require "App.Offer"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Dialogue = View.define { layout = "Dialogue" }

local HERO = "Hero" -- whoever the player plays

function Dialogue:open()
  self.menu = Menu.new()
  self.menu:add(self.root, function() self:showLine(self.line + 1) end)
  self:write("Panel/Next/Cap/Text", Keys.cap("confirm"))
  self:fadeIn()
end

function Dialogue:begin(id)
  self.id, self.lines = id, Dialogues[id]
  if not self.lines then
    GameUtil.LogError("There is no dialogue " .. id)
    self.lines = { { who = HERO, text = "…" } }
  end
  self:showLine(1)
end

function Dialogue:showLine(number)
  local line = self.lines[number]
  if not line then return self:back() end
  self.line = number
  local own = line.who == HERO and BattleManager.Instance:GetBattleViewPlayersInfo()[0]
  self:picture("Panel/Face/Picture").Sprite = own and Offer.faceOf(own.jobId) or Content.Load("UI/Face/" .. line.who, Sprite)
  self:write("Panel/Name", own and own.name or Text.find("Speaker_" .. line.who) or line.who)
  self:write("Panel/Text", Text.withKeys(line.text))
  self:pop("Panel/Face")
end

function Dialogue:back()
  Views.close("Dialogue")
  BattleManager.Instance:FinishDialog(self.id)
end

function Dialogue:answer()
  self:showLine(self.line + 1)
end

-- Another player has ended it for all.
function Dialogue.on:PauseBattleViewTicking(isTalking)
  if not isTalking then Views.close("Dialogue") end
end

return Dialogue
