-- What is said in a level, line by line. The level waits for the end of each dialogue, so one that begins meanwhile waits for its turn.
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
  self.ids = {} -- the first is being read
  self.menu = Menu.new()
  self.menu:add(self.root, function() self:showLine(self.line + 1) end)
  self:write("Panel/Next/Cap/Text", Keys.cap("confirm"))
  self:fadeIn()
end

function Dialogue:begin(id)
  self.ids[#self.ids + 1] = id
  if #self.ids == 1 then self:read(id) end
end

function Dialogue:read(id)
  self.lines = Dialogues[id]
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

-- It is gone before the level hears of it, which may begin the next at once.
function Dialogue:back()
  local id = self.ids[1]
  self:drop(1)
  BattleManager.Instance:FinishDialog(id)
end

function Dialogue:drop(place)
  table.remove(self.ids, place)
  if #self.ids == 0 then
    Views.close("Dialogue")
  elseif place == 1 then
    self:read(self.ids[1])
  end
end

function Dialogue:answer()
  self:showLine(self.line + 1)
end

-- Another player has ended it for all.
function Dialogue.on:HideDialogView(ended)
  for place, id in ipairs(self.ids) do
    if id == ended then return self:drop(place) end
  end
end

return Dialogue
