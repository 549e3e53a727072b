-- The title screen, where the player selects a hero and a level.
local Account = require "App.Account"
local Menu = require "Ui.Menu"
local Catalog = require "App.Catalog"
local Session = require "App.Session"
local Text = require "Ui.Text"
local Update = require "App.Update"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Title = View.define { layout = "Title" }

local function findSavedIndex(list, preference)
  for i, entry in ipairs(list) do
    if entry.name == Preferences.GetString(preference) then return i end
  end
  return 1
end

function Title:open()
  self.levels = {}
  for _, level in ipairs(Catalog.levels) do
    if GameApi.GetSetupLevelId(level.name) ~= 0 then table.insert(self.levels, level) end
  end
  self.hero, self.level = findSavedIndex(Catalog.heroes, "TitleHero"), findSavedIndex(self.levels, "TitleLevel")

  self.menu = Menu.new()
  self.menu:add(self:find("Menu/Play"), function() self:play() end)
  self.menu:addSelector(self:find("Menu/Hero"), function(direction) self:changeHero(direction) end)
  self.menu:addSelector(self:find("Menu/Level"), function(direction) self:changeLevel(direction) end)
  self.menu:add(self:find("Menu/Look/Records"), function() Views.show("Records"):showFirstPage() end)
  self.menu:add(self:find("Menu/Look/Watch"), Session.watch)
  self.menu:add(self:find("Menu/Settings"), function() Views.show("Settings") end)
  self.menu:add(self:find("Menu/Quit"), function() Application.Quit() end)
  self:find("Editor").Active = GameMain.Instance.LaunchOptions.OpenEditor and Update.isPlayable()
  if self:find("Editor").Active then self.menu:add(self:find("Editor"), Session.openEditor) end
  self:find("Card"):Add(FollowTarget)
  self:addKeyHints("Foot/Keys/Hint")
  self:changeLevel(0)
  self:fadeIn()
  Account.logIn(Catalog.heroes[self.hero].name)
end

-- Selects the next or previous hero. Has no effect if the level has a fixed hero.
function Title:changeHero(direction)
  if self.levels[self.level].hero then return end
  self.hero = Menu.wrapIndex(self.hero, direction, #Catalog.heroes)
  Preferences.Set("TitleHero", Catalog.heroes[self.hero].name)
  self:showHero(Catalog.heroes[self.hero])
end

-- Shows the hero that will be played.
function Title:showHero(hero)
  if hero == self.shownHero then return end
  self.shownHero = hero
  local name = hero.name
  self:setText("Menu/Hero/Value", Text.get("Hero_" .. name))
  self:setText("Card/Name", Text.get("Hero_" .. name))
  self:setText("Card/About", Text.get("Hero_" .. name .. "_About"))
  self:popIn("Card")
  self:close()
end

function Title:changeLevel(direction)
  self.level = Menu.wrapIndex(self.level, direction, #self.levels)
  local level = self.levels[self.level]
  Preferences.Set("TitleLevel", level.name)
  self:setText("Menu/Level/Value", Text.get("Setup_" .. level.name))
  self:find("Menu/Hero/Less").Active, self:find("Menu/Hero/More").Active = not level.hero, not level.hero
  self:showHero(level.hero or Catalog.heroes[self.hero])
  self:describeLevel()
end

-- Shows the description of the level. If the level is still being downloaded, shows the progress instead.
function Title:describeLevel()
  local level = self.levels[self.level]
  local text = Text.get("Setup_" .. level.name .. "_About")
  self.isLocked = level.isInPatch and not Update.isPatchInstalled()
  if self.isLocked then
    local progress, reason = Update.getPatchProgress()
    text = progress and Text.get("Update_Locked", math.floor(progress * 100) .. " %") or Text.get("Update_Halted", Text.get(reason))
  end
  self:setText("Menu/About/Text", text)
end

function Title:play()
  local level = self.levels[self.level]
  Session.play(level.hero and level.name or level.name .. ":" .. Catalog.heroes[self.hero].name)
end

-- Creates the hero's model if it does not exist yet. This happens here because the title scene is not loaded yet when the view opens.
function Title:update()
  if self.isLocked then self:describeLevel() end
  local heroStand = not (self.heroModel and self.heroModel.IsAlive) and World.FindByTag("HeroStand")
  if not heroStand then return end
  local hero = self.shownHero
  self:find("Card"):Get(FollowTarget).Target = heroStand
  self.heroModel = GameApi.Load(hero.model, Prefab):Instantiate(heroStand)
  GameApi.Load(hero.weapon, Prefab):Instantiate(self.heroModel:Find("Bind_RWeapon"))
  local player = self.heroModel:Add(AnimationPlayer)
  player.Clip = GameApi.Load("Animation/humanoid/ready", AnimationClip)
  player:Play()
end

function Title:close()
  if self.heroModel then self.heroModel:Destroy() end
  self.heroModel = nil
end

return Title
