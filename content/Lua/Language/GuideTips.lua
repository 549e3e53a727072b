-- The guide tips, by the id that an action ShowGuideTip names. {attack} and the like stand for keys.
-- ends:    what the player has to do (move, attack, dodge, skill1 to skill4, item, confirm), or seconds. Without it the level hides the tip.
-- lights:  what the player has to do in a tip that the level hides: its button shines.
-- event:   a custom event that the level gets at its end.
-- isAside: no level waits for it, and the battle does not hear of its end.
return {
  [1] = { text = "Run to the line of light with {move}, the arrow keys or the stick." },
  [2] = { text = "Strike the barkling with {attack}. Keep pressing for the whole chain.", highlights = "attack" },
  [3] = { text = "Red ground is about to be struck: {dodge} takes you out of it.", completedBy = "dodge", event = "Dodged" },
  [4] = { text = "Your skills lie on {skills}. Try {skill1}.", completedBy = "skill1" },
  [5] = { text = "Now all of it together. If it goes badly, {item} is a cup of tea.", completedBy = 5 },

  -- Of any battle, once
  [101] = { text = "This is your rage: the bar below your health was full, and for a while you strike harder. It fills by itself, and faster with every blow.", completedBy = 7, isHint = true },
  [102] = { text = "So near to death, your last light broke out by itself. It needs four minutes to gather again, so use the moment.", completedBy = 8, isHint = true },
}
