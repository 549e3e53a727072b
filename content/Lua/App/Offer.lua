-- What the title offers. A level is a set-up in Config/Server, a hero a record in Config/Server/Heroes;
-- their texts are Setup_<name>, Hero_<name> and the same with _About.
local Offer = {}

-- A level with a "hero" is played by that one, whom its set-up names, whatever the player has chosen.
-- One that "isLate" needs what LateResources.json leaves for the patch.
-- One that "isUnrepeatable" is steered by commands that no record holds.
local veteran = { name = "Veteran", job = 1, figure = "Models/Actor/Hero", weapon = "Models/Weapon/Sword" }

Offer.levels = {
  { name = "Causeway" },
  { name = "Lesson", isUnrepeatable = true },
  { name = "Undercroft", hero = veteran, isLate = true },
  { name = "Dragon" },
  { name = "Cindral", hero = veteran },
  { name = "Endless" },
  { name = "Training", isUnrepeatable = true },
  { name = "Duel" },
  { name = "Team" },
  { name = "Tavern" },
  { name = "CausewayDuo" },
  { name = "DuelDuo" },
  { name = "TeamDuo" },
  { name = "TavernDuo" },
}

Offer.heroes = {
  { name = "Blade", job = 1, face = "UI/Face/Hero", figure = "Models/Actor/Hero", weapon = "Models/Weapon/Sword" },
  { name = "Lamplighter", job = 2, face = "UI/Face/Keeper", figure = "Models/Actor/Keeper", weapon = "Models/Weapon/Spear" },
}

function Offer.isLate(token)
  for _, level in ipairs(Offer.levels) do
    if level.name == token:match("^[^:]*") then return level.isLate end
  end
end

function Offer.faceOf(job)
  for _, hero in ipairs(Offer.heroes) do
    if hero.job == job then return Content.Load(hero.face, Sprite) end
  end
  return Content.Load(Offer.heroes[1].face, Sprite)
end

return Offer
