-- Shows the dialogues of a level line by line. New dialogues are queued instead of replacing the current one, because the level waits for every dialogue to
-- finish.
local Dialogues = require "Language.Dialogues"
local Keys = require "App.Keys"
local Menu = require "Ui.Menu"
local Catalog = require "App.Catalog"
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Dialogue = View.define { layout = "Dialogue" }

local HERO, TEACHER = "Hero", "Teacher" -- the local player's hero, and another one

function Dialogue:open()
  self.ids = {} -- the queue; the first dialogue is displayed
  self.menu = Menu.new()
  self.menu:add(self.root, function() self:showLine(self.line + 1) end)
  self:setText("Panel/Next/Cap/Text", Keys.getLabel("confirm"))
  self:fadeIn()
end

function Dialogue:begin(id)
  self.ids[#self.ids + 1] = id
  if #self.ids == 1 then self:startDialogue(id) end
end

function Dialogue:startDialogue(id)
  self.lines = Dialogues[id]
  if not self.lines then
    GameUtil.LogError("There is no dialogue " .. id)
    self.lines = { { who = HERO, text = "…" } }
  end
  self:showLine(1)
end

-- Returns the portrait and the name of a speaker.
local function getSpeaker(who)
  local player = (who == HERO or who == TEACHER) and BattleManager.Instance:GetBattleViewPlayersInfo()[0]
  if not player then return GameApi.Load("UI/Face/" .. who, Sprite), Text.find("Speaker_" .. who) or who end
  if who == HERO then return Session.loadFace(player), Label.EscapeTags(player.name) end
  local teacher = Catalog.findTeacher(player.jobId)
  return Catalog.loadFace(teacher.job), Text.get("Hero_" .. teacher.name)
end

function Dialogue:showLine(number)
  local line = self.lines[number]
  if not line then return self:back() end
  self.line = number
  local face, name = getSpeaker(line.who)
  self:getImage("Panel/Face/Picture").Sprite = face
  self:setText("Panel/Name", name)
  self:setText("Panel/Text", Text.insertKeyNames(line.text))
  self:popIn("Panel/Face")
end

-- Ends the current dialogue. FinishDialog must be called last, because it may start the next dialogue.
function Dialogue:back()
  local id = self.ids[1]
  self:removeDialogue(1)
  BattleManager.Instance:FinishDialog(id)
end

function Dialogue:removeDialogue(index)
  table.remove(self.ids, index)
  if #self.ids == 0 then
    Views.close("Dialogue")
  elseif index == 1 then
    self:startDialogue(self.ids[1])
  end
end

function Dialogue:onAutoPlay()
  self:showLine(self.line + 1)
end

-- Called when any player finishes or skips the dialogue, which closes it for all players.
function Dialogue.on:HideDialogView(endedId)
  for index, id in ipairs(self.ids) do
    if id == endedId then return self:removeDialogue(index) end
  end
end

return Dialogue
