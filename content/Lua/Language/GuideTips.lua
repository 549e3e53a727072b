-- Guide tips, keyed by id. Levels show them with the ShowGuideTip action. Action names in braces, such as {attack}, are replaced by the keys bound to them.
-- completedBy: the action that completes the tip (move, attack, dodge, skill1 to skill4, item or confirm), or the number of seconds until the tip closes
-- automatically. Without this field, the tip stays visible until the level hides it. highlights: the action whose button is highlighted (default: completedBy)
-- event: a custom event that is sent to the level when the tip is completed isHint: true for general hints, which are independent of the level
return {
  [1] = { text = "Run to the line of light with {move}, the arrow keys or the stick." },
  [2] = { text = "Strike the barkling with {attack}. Keep pressing for the whole chain.", highlights = "attack" },
  [3] = { text = "Red ground is about to be struck: {dodge} takes you out of it.", completedBy = "dodge", event = "Dodged" },
  [4] = { text = "Your skills lie on {skills}. Try {skill1}.", completedBy = "skill1" },
  [5] = { text = "Now all of it together. If it goes badly, {item} is a cup of tea.", completedBy = 5 },

  -- Hints that are shown once, in any battle
  [101] = { text = "This is your rage: the bar below your health was full, and for a while you strike harder. It fills by itself, and faster with every blow.", completedBy = 7, isHint = true },
  [102] = { text = "So near to death, your last light broke out by itself. It needs four minutes to gather again, so use the moment.", completedBy = 8, isHint = true },
  [103] = { text = "While {skill4} glows, press it again: Daybreak strikes all around you, but it costs you 600 health.", completedBy = 7, isHint = true },
}
