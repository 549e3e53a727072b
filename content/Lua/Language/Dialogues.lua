-- Dialogues, indexed by id. Levels start them with the DialogView action. Names of input actions in braces, such as {attack}, are replaced with the assigned
-- keys. The speaker ("who") has a portrait in UI/Face and the text key Speaker_<who>. Two speakers are special: "Hero" is the player's hero, and "Teacher" is
-- another playable hero.
return {
  [1] = {
    { who = "Warden", text = "Far enough, little flame. None pass this gate before the last lantern is out." },
    { who = "Hero", text = "Then you have a long night ahead of you. I have lit every one on the way." },
  },

  -- First Lesson
  [2] = {
    { who = "Teacher", text = "The lanterns are up, and things stir under them. Show me how you move before you carry the flame." },
  },
  [3] = {
    { who = "Teacher", text = "That will do. The causeway lies east, and its warden does not spar." },
    { who = "Hero", text = "Keep the tea warm." },
  },

  -- The Undercroft
  [4] = {
    { who = "Hermit", text = "Warm your hands at the brazier, and drink from the spring. The captain waits in the cistern, to the east." },
    { who = "Hero", text = "And that hatch in the back? Something breathes behind it." },
    { who = "Hermit", text = "Something that hoards. If you have had enough instead, the golden light takes you home." },
  },
}
