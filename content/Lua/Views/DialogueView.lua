-- What is said in a level, line by line. The level waits for its end.
local Dialogues = require "Language.Dialogues"
local Keys = require "App.Keys"
local Menu = require "Ui.Menu"
local Offer = require "App.Offer"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Dialogue = View.define { layout = "Dialogue" }

local HERO, TEACHER = "Hero", "Teacher" -- whoever the player plays, and another hero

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

local function teacherOf(pupil)
  for _, hero in ipairs(Offer.heroes) do
    if hero.job ~= pupil.jobId then return hero end
  end
end

-- The face and the name of a speaker.
local function describe(who)
  local own = (who == HERO or who == TEACHER) and BattleManager.Instance:GetBattleViewPlayersInfo()[0]
  if not own then return Content.Load("UI/Face/" .. who, Sprite), Text.find("Speaker_" .. who) or who end
  if who == HERO then return Offer.faceOf(own.jobId), own.name end
  local teacher = teacherOf(own)
  return Offer.faceOf(teacher.job), Text.get("Hero_" .. teacher.name)
end

function Dialogue:showLine(number)
  local line = self.lines[number]
  if not line then return self:back() end
  self.line = number
  local face, name = describe(line.who)
  self:picture("Panel/Face/Picture").Sprite = face
  self:write("Panel/Name", name)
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
