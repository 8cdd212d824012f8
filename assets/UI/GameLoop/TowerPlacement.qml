import UI.Kit

Picture {
    width: 190
    height: 190
    art: "Board/Placement"
}
