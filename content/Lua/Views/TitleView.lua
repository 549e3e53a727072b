-- Where the player chooses hero and level.
local Account = require "App.Account"
local Menu = require "Ui.Menu"
local Offer = require "App.Offer"
local Session = require "App.Session"
local Text = require "Ui.Text"
local Update = require "App.Update"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Title = View.define { layout = "Title" }

local function remembered(list, preference)
  for i, entry in ipairs(list) do
    if entry.name == Preferences.GetString(preference) then return i end
  end
  return 1
end

function Title:open()
  self.levels = {}
  for _, level in ipairs(Offer.levels) do
    if Content.GetLevelOfSetup(level.name) ~= 0 then table.insert(self.levels, level) end
  end
  self.hero, self.level = remembered(Offer.heroes, "TitleHero"), remembered(self.levels, "TitleLevel")

  self.menu = Menu.new()
  self.menu:add(self:find("Menu/Play"), function() self:play() end)
  self.menu:addChooser(self:find("Menu/Hero"), function(way) self:turnHero(way) end)
  self.menu:addChooser(self:find("Menu/Level"), function(way) self:turnLevel(way) end)
  self.menu:add(self:find("Menu/Look/Records"), function() Views.show("Records"):list() end)
  self.menu:add(self:find("Menu/Look/Watch"), Session.watch)
  self.menu:add(self:find("Menu/Settings"), function() Views.show("Settings") end)
  self.menu:add(self:find("Menu/Quit"), function() Application.Quit() end)
  self:find("Editor").Active = GameMain.Instance.Launch.IsEditor and Update.isPlayable()
  if self:find("Editor").Active then self.menu:add(self:find("Editor"), Session.edit) end
  self:find("Card"):Add(FollowTarget)
  self:listKeys("Foot/Keys/Hint")
  self:turnLevel(0)
  self:fadeIn()
  Account.enter(Offer.heroes[self.hero].name)
end

-- A level with a hero of its own leaves no choice. The player's comes back with the next level.
function Title:turnHero(way)
  if self.levels[self.level].hero then return end
  self.hero = Menu.step(self.hero, way, #Offer.heroes)
  Preferences.Set("TitleHero", Offer.heroes[self.hero].name)
  self:present(Offer.heroes[self.hero])
end

-- Shows who will be played.
function Title:present(hero)
  if hero == self.shown then return end
  self.shown = hero
  local name = hero.name
  self:write("Menu/Hero/Value", Text.get("Hero_" .. name))
  self:write("Card/Name", Text.get("Hero_" .. name))
  self:write("Card/About", Text.get("Hero_" .. name .. "_About"))
  self:pop("Card")
  self:close()
end

function Title:turnLevel(way)
  self.level = Menu.step(self.level, way, #self.levels)
  local level = self.levels[self.level]
  Preferences.Set("TitleLevel", level.name)
  self:write("Menu/Level/Value", Text.get("Setup_" .. level.name))
  self:find("Menu/Hero/Less").Active, self:find("Menu/Hero/More").Active = not level.hero, not level.hero
  self:present(level.hero or Offer.heroes[self.hero])
  self:describeLevel()
end

-- A late level is locked until the patch is there, and tells how far that is.
function Title:describeLevel()
  local level = self.levels[self.level]
  local text = Text.get("Setup_" .. level.name .. "_About")
  self.isLocked = level.isLate and not Update.isPatched()
  if self.isLocked then
    local share, reason = Update.patchProgress()
    text = share and Text.get("Update_Locked", math.floor(share * 100) .. " %") or Text.get("Update_Halted", Text.get(reason))
  end
  self:write("Menu/About/Text", text)
end

function Title:play()
  local level = self.levels[self.level]
  Session.play(level.hero and level.name or level.name .. ":" .. Offer.heroes[self.hero].name)
end

-- The scene comes a frame after the view, and a figure made before it goes with the last one.
function Title:update()
  if self.isLocked then self:describeLevel() end
  local stand = not (self.figure and self.figure.IsAlive) and World.FindByTag("HeroStand")
  if not stand then return end
  local hero = self.shown
  self:find("Card"):Get(FollowTarget).Target = stand
  self.figure = Content.Load(hero.figure, Prefab):Instantiate(stand)
  Content.Load(hero.weapon, Prefab):Instantiate(self.figure:Find("Bind_RWeapon"))
  local player = self.figure:Add(AnimationPlayer)
  player.Clip = Content.Load("Animation/humanoid/ready", AnimationClip)
  player:Play()
end

function Title:close()
  if self.figure then self.figure:Destroy() end
  self.figure = nil
end

return Title
