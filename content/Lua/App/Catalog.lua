-- What the title offers. A level is a set-up in Config/Server, a hero a record in Config/Server/Heroes;
-- their texts are Setup_<name>, Hero_<name> and the same with _About.
local Catalog = {}

-- A level with a "hero" is played by that one, whom its set-up names, whatever the player has chosen.
-- One that "isLate" needs what LateResources.json leaves for the patch.
-- One that "isUnrepeatable" is steered by commands that no record holds.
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
    if hero.job == job then return Content.Load(hero.face, Sprite) end
  end
  return Content.Load(Catalog.heroes[1].face, Sprite)
end

return Catalog
