-- The levels and heroes on the title screen. Each level needs a file in Config/Server and the localized strings Setup_<name> and Setup_<name>_About. Each hero
-- needs a file in Config/Server/Heroes and the localized strings Hero_<name> and Hero_<name>_About.
local Catalog = {}

-- hero: the fixed hero of the level, if the player cannot choose one isInPatch: the level is downloaded after the game has started (see LateResources.json)
-- cannotReplay: the level uses commands that are not recorded
local veteran = { name = "Veteran", job = 1, model = "Models/Actor/Hero", weapon = "Models/Weapon/Sword" }

Catalog.levels = {
  { name = "Causeway" },
  { name = "Lesson", cannotReplay = true },
  { name = "Undercroft", hero = veteran, isInPatch = true },
  { name = "Dragon" },
  { name = "Cindral", hero = veteran },
  { name = "Endless" },
  { name = "Training", cannotReplay = true },
  { name = "Duel" },
  { name = "Team" },
  { name = "Tavern" },
  { name = "CausewayDuo" },
  { name = "DuelDuo" },
  { name = "TeamDuo" },
  { name = "TavernDuo" },
}

Catalog.heroes = {
  { name = "Blade", job = 1, face = "UI/Face/Hero", model = "Models/Actor/Hero", weapon = "Models/Weapon/Sword" },
  { name = "Lamplighter", job = 2, face = "UI/Face/Keeper", model = "Models/Actor/Keeper", weapon = "Models/Weapon/Spear" },
}

function Catalog.needsPatch(token)
  for _, level in ipairs(Catalog.levels) do
    if level.name == token:match("^[^:]*") then return level.isInPatch end
  end
end

function Catalog.loadFace(job)
  for _, hero in ipairs(Catalog.heroes) do
    if hero.job == job then return GameApi.Load(hero.face, Sprite) end
  end
  return GameApi.Load(Catalog.heroes[1].face, Sprite)
end

return Catalog
