-- What is said in the levels, by the id that an action DialogView names. "who" is a face in UI/Face with a name under Speaker_<who>;
-- Hero is whoever the player plays. {attack} and the like stand for keys.
return {
  [1] = {
    { who = "Warden", text = "Far enough, little flame. None pass this gate before the last lantern is out." },
    { who = "Hero", text = "Then you have a long night ahead of you. I have lit every one on the way." },
  },
}
