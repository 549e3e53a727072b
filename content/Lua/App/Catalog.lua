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

-- isTeacher: the hero teaches players of other jobs in the First Lesson, and represents the job if only the job of a player is known
Catalog.heroes = {
  { name = "Blade", job = 1, isTeacher = true, face = "UI/Face/Hero", model = "Models/Actor/Hero", weapon = "Models/Weapon/Sword" },
  { name = "Lamplighter", job = 2, isTeacher = true, face = "UI/Face/Keeper", model = "Models/Actor/Keeper", weapon = "Models/Weapon/Spear" },
}

function Catalog.needsPatch(token)
  for _, level in ipairs(Catalog.levels) do
    if level.name == token:match("^[^:]*") then return level.isInPatch end
  end
end

local function findHero(condition)
  for _, hero in ipairs(Catalog.heroes) do
    if condition(hero) then return hero end
  end
end

-- Returns the hero who teaches players with the given job.
function Catalog.findTeacher(job)
  return findHero(function(hero) return hero.isTeacher and hero.job ~= job end)
end

-- Returns the portrait of a hero. "token" is the token of the battle if the hero belongs to the local player. Of other players, only the job is known.
function Catalog.loadFace(job, token)
  local name = token and token:match(":(.+)")
  local hero = findHero(function(hero) return hero.name == name and hero.job == job end)
    or findHero(function(hero) return hero.isTeacher and hero.job == job end)
    or findHero(function(hero) return hero.job == job end)
  return GameApi.Load((hero or Catalog.heroes[1]).face, Sprite)
end

return Catalog
